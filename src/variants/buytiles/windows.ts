import { hub } from '../../hub.ts';
import type { ReadyOption } from '../../table/client/mjDataBase.ts';
import { BUTTONS, OperPanel, operLayout } from '../../table/families/operPanel.ts';
import { readyLayout, readyList } from '../../table/families/readyList.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import './uimaipaimjDiss.ts';
import './uimaipaimjMain.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uimaipaiTing: uimaipaiTing;
    uigameoper_maipaimj: uigameoper_maipaimj;
  }
}

/**
 * Shows the winning tiles in the order of their values. Each multiplier is at least 1, because a win pays at least the
 * stake of the room.
 */
const SortedReadyList = readyList({
  sortTiles: (tiles) =>
    tiles.map((tile) => ({ ...tile, paiBeiShu: Math.max(1, tile.paiBeiShu) })).sort((a, b) => a.paiVal - b.paiVal),
});

@window('ui_maipaimj://uimaipaiTing', readyLayout)
export class uimaipaiTing extends SortedReadyList {
  protected override showList(option: ReadyOption | null): void {
    super.showList(option);
    // Hides the main window's hint and button while this list is open, because they appear in the same place.
    hub.uiManager.get_loaded_ui('uimaipaimjMain')?.setPromptsCovered(this.tingroot.active);
  }
}

/** Buttons to pass, win, or declare a kong. Each possible kong has a button of its own, with its tile on it. */
@window('ui_maipaimj://uigameoper_maipaimj', operLayout)
export class uigameoper_maipaimj extends OperPanel {
  protected override readonly options = {
    buttons: [BUTTONS.pass, BUTTONS.hu, { ...BUTTONS.gang, hasButtonPerOption: true }],
    asksBeforePassing: true,
  };
}
