/*
 * Builds the windows of both games and registers each under its address in the ui_errenmj bundle.
 * Move panels are assembled from lists of buttons, and the other windows pair a layout with a
 * class. The two games use the same panels, result sheet and display of awaited tiles, but have
 * separate side buttons.
 */
import {
  BUTTONS,
  firstOption,
  type OperPanel,
  operLayout,
  operPanel,
  selectTile,
} from '../../table/families/operPanel.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { scoreLayout } from '../../table/screens/uigamegoldscore.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { BothWaits, bothWaitsLayout } from './BothWaits.ts';
import { FanSheet, fanSheetLayout } from './FanSheet.ts';
import { HuName } from './HuName.ts';
import { BeastSideButtons, beastSideLayout, SideButtons, sideLayout } from './SideButtons.ts';
import { Treasure, treasureLayout } from './Treasure.ts';

/**
 * Adds types only: these entries merge into the shared interface and register nothing at run time.
 */
declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiGameErrenmjOper: OperPanel;
    UiGameshennbzOper: OperPanel;
    UiGameErrenmjJiabei: OperPanel;
    UiGameshennbzJiabei: OperPanel;
    UiGameErrenmjResult: FanSheet;
    UiGameshennbzResult: FanSheet;
    uiGameshennbzTingpai: BothWaits;
    uiGameshennbzBtns: BeastSideButtons;
  }
}

const DOUBLE = { codes: [Opt_Enum_MJ.OPT_JIABEI], art: 'jiabei', pickOption: firstOption };
const DECLARE = { codes: [Opt_Enum_MJ.OPT_BAOTING], art: 'bao', selectionFor: selectTile('请选择出牌完成报听') };
const buttons = [BUTTONS.pass, BUTTONS.hu, DOUBLE, DECLARE, BUTTONS.gang, BUTTONS.peng, BUTTONS.chi];

for (const key of ['Errenmj', 'shennbz']) {
  window(`ui_errenmj://UiGame${key}Oper`, operLayout)(operPanel({ buttons, playsSoundEachTurn: true }));
  // Here the player can only take the win or double, so the other buttons are left out.
  window(`ui_errenmj://UiGame${key}Jiabei`, operLayout)(operPanel({ buttons: [BUTTONS.hu, DOUBLE] }));
  // Each pass creates a fresh subclass, so the two names are registered with different classes
  // that behave alike.
  window(`ui_errenmj://UiGame${key}Result`, fanSheetLayout)(class extends FanSheet {});
  window(`ui_errenmj://uiGame${key}Tingpai`, bothWaitsLayout)(class extends BothWaits {});
}
window('ui_errenmj://uiGameErrenmjBtns', sideLayout)(SideButtons);
window('ui_errenmj://uiGameshennbzBtns', beastSideLayout)(BeastSideButtons);
window('ui_errenmj://uiGameshennbzhuType', scoreLayout)(HuName);
window('ui_errenmj://uiGameshennbzdiss', treasureLayout)(Treasure);
