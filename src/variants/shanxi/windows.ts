/*
 * Registers the windows of the `ui_shanxi` bundle that show the move buttons, the ready list and
 * the result of a hand, under two sets of names. They differ only in name, since the layouts,
 * options and classes come from shared families. The `Forms` declaration gives each name its type
 * and has to match the names that the loop puts together at run time.
 */
import { type HandResult, handResult, handResultLayout } from '../../table/families/handResult.ts';
import {
  BUTTONS,
  type OperPanel,
  openEndedButtons,
  operLayout,
  operPanel,
  selectTile,
} from '../../table/families/operPanel.ts';
import { type ReadyList, readyLayout, readyList } from '../../table/families/readyList.ts';
import { WildPanel, wildPanelLayout } from '../../table/families/wildPanel.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGameShanxkddOper: OperPanel;
    uiGamefkkddOper: OperPanel;
    uiGameting_shanxkdd: ReadyList;
    uiGameting_fkkdd: ReadyList;
    uiGameshanxkddResult: HandResult;
    uiGamefkkddResult: HandResult;
    uigameLaizi_fkkdd: WildPanel;
  }
}

const DECLARE_BUTTON = {
  codes: [Opt_Enum_MJ.OPT_BAOTING],
  art: 'bao',
  selectionFor: selectTile('请选择出牌完成报听'),
};
const panel = {
  buttons: openEndedButtons(DECLARE_BUTTON, BUTTONS.gang),
  asksBeforePassing: true,
  previewsKongs: true,
};

// The capital letter only survives in the first name: `Shanxkdd` gives `uiGameShanxkddOper`, but
// `uiGameting_shanxkdd` and `uiGameshanxkddResult`.
for (const key of ['Shanxkdd', 'fkkdd']) {
  window(`ui_shanxi://uiGame${key}Oper`, operLayout)(operPanel(panel));
  window(`ui_shanxi://uiGameting_${key.toLowerCase()}`, readyLayout)(readyList({ listsPerDiscard: false }));
  window(`ui_shanxi://uiGame${key.toLowerCase()}Result`, handResultLayout)(handResult());
}
window('ui_shanxi://uigameLaizi_fkkdd', wildPanelLayout)(class extends WildPanel {});
