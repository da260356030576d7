import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../ui/kit/elements/basic.ts';
import { btn, plateTextStyle } from '../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../ui/kit/elements/closeOnTap.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    MatchStartAndEndDialog: MatchStartAndEndDialog;
  }
}

/** If the player has at least this many games left, the number is unlimited and isn't shown. */
const UNLIMITED_GAMES = 1_000_000;

const layout = dialog(
  { size: [620, 400], title: '继续比赛', staysOpen: true },
  {
    cat: image('art://cat-happy', { at: [0, 20], size: [190, 200] }),
    'btn_leave@': closeOnTap(btn('离开', { at: [-140, -130], size: [220, 70], color: 'jade' })),
    'btn_go@': btn(
      '',
      { at: [140, -130], size: [220, 70] },
      { 'btnGo_txt@Label': text('', { ...plateTextStyle('gold', 30), font: 'text', weight: 900, at: [0, 3] }) },
    ),
  },
);

/** Window after a game in a tournament of single games. The player can continue at another table or leave. */
@window('table_match://MatchStartAndEndDialog', layout)
export class MatchStartAndEndDialog extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_go).Click(() => void this.findNextTable());
    UIEventListener.Get(this.btn_leave).Click(() => {
      this.hide();
      eventMananger.sendEvent(EventName.MATCH_TO_MATCHMAIN);
    });
  }

  override reload(): void {
    this.btnGo_txt.text = '继续';
    void this.showRemainingGames();
  }

  private async showRemainingGames(): Promise<void> {
    const isCurrent = this.trackOpening();
    const { num } = await hub.matchService.getSpecialMatchGameInfo(globalData.matchID);
    if (isCurrent() && num < UNLIMITED_GAMES) this.btnGo_txt.text = `继续*${num}`;
  }

  private async findNextTable(): Promise<void> {
    const hideWaiting = hub.UiWaiting.showWaiting('匹配中...');
    const isFound = await hub.matchService.specialMatchListMate(globalData.matchID).catch(() => null);
    // If a table was found, only this dialog closes. The waiting overlay stays for a moment while the player is taken
    // to the table.
    if (isFound) this.hide();
    else hideWaiting();
  }
}
