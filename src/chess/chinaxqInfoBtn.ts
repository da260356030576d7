/*
 * Lets a seated player ask to take back a move, offer a draw or resign while a game is on. Clicks
 * send a request through the table's client, and resigning asks for confirmation first. What the
 * buttons look like depends on the board's state and the player's seat, which are read again on
 * each `align`, so it has to run after these change.
 */
import { globalData } from '../core/state/GlobalData.ts';
import { tableClient } from '../core/state/openTable.ts';
import type { Node } from '../engine/Node.ts';
import { AudioName } from '../ui/audio/AudioName.ts';
import { UIEventListener } from '../ui/click/UIEventListener.ts';
import { window } from '../ui/forms/UI_CONFIG.ts';
import { formOf } from '../ui/forms/UiFrmBase.ts';
import { group, screen } from '../ui/kit/elements/basic.ts';
import { btn } from '../ui/kit/elements/buttons.ts';
import { chinaxqClient } from './chinaxqClient.ts';
import { chinaxqTools } from './chinaxqTools.ts';
import { LAUNCH } from './messages.ts';
import { colorOfSeat, hasMoved } from './position.ts';

declare module '../ui/forms/Forms.ts' {
  interface Forms {
    chinaxqInfoBtn: chinaxqInfoBtn;
  }
}

const BUTTON_SIZE = [150, 60] as const;

const layout = screen({
  // Each button has a fixed place, so that none moves under the finger when another one appears or disappears.
  'root@': group(
    { at: [490, 66] },
    {
      'btn_huiqi@': btn('悔棋', { at: [0, 74], size: BUTTON_SIZE, color: 'jade' }),
      'btn_qiuhe@': btn('求和', { size: BUTTON_SIZE, color: 'blue' }),
      'btn_renshu@': btn('认输', { at: [0, -74], size: BUTTON_SIZE, color: 'red' }),
    },
  ),
});

/** Buttons to take back a move, offer a draw or resign. */
@window('ui_chinaxq://chinaxqInfoBtn', layout)
export class chinaxqInfoBtn extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);

    const listen = (button: Node, onClick: () => void) => {
      UIEventListener.withSharedCooldownOnly(button).Click(onClick, AudioName.btnclose);
    };

    listen(this.btn_huiqi, () => this.launch(LAUNCH.regret));
    listen(this.btn_qiuhe, () => this.launch(LAUNCH.draw));
    listen(this.btn_renshu, () => this.onClickRenshu());
  }

  private get client(): chinaxqClient {
    return tableClient(chinaxqClient);
  }

  override reload(): void {
    this.align();
  }

  align(): void {
    const { board } = this.client;
    const { mySite } = globalData;
    // Onlookers have a negative seat and get no buttons.
    const isPlaying = mySite >= 0 && board.isPlayed;

    this.btn_renshu.active = isPlaying;
    this.btn_qiuhe.active = isPlaying;
    // There is nothing to take back until a piece of the player's own color has moved.
    this.btn_huiqi.active = isPlaying && hasMoved(board.allChessData, colorOfSeat(mySite));
    // During a pause the buttons are only dimmed and still receive clicks, so the click handlers
    // check `isPauseTime` themselves.
    for (const button of this.root.children) button.opacity = board.isPauseTime ? 120 : 255;
  }

  /** Sends one of the requests in `LAUNCH`, unless another one is still open. */
  private launch(kind: number): void {
    if (!this.client.board.isPauseTime) this.client.send_cmd_131(kind);
  }

  private onClickRenshu(): void {
    if (this.client.board.isPauseTime) return;

    // The answer comes later, when a pause may have begun. Going through `launch` checks for that
    // again, and a resignation confirmed during a pause isn't sent.
    const resignIfSure = (isSure: boolean) => {
      if (isSure) this.launch(LAUNCH.resign);
    };
    const question = { ok: '确定', cancel: '取消', answer: resignIfSure };
    chinaxqTools.openTips((form) => form.showQuestion('确定要认输吗？', question));
  }
}
