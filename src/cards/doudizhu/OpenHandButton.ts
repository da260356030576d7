import type { Stop } from '../../engine/clock.ts';
import type { Node } from '../../engine/Node.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { setText } from '../../ui/kit/elements/basic.ts';
import { btn } from '../../ui/kit/elements/buttons.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import type { CardBoard } from '../board/CardBoard.ts';
import type { CardClient } from '../client/CardClient.ts';
import type { CardTableView, DeskPart } from '../view/CardTableView.ts';

/** How long the button is shown, in seconds. */
const OFFER_SECONDS = 3;
/** To the right of the middle, where a doubled stake is announced at the same time. */
const BUTTON_PLACE = [235, -75] as const;

/** Button with which the player can lay their hand open during the deal, for a higher stake. */
export class OpenHandButton implements DeskPart {
  private readonly node: Node;
  private stop: Stop = () => {};

  constructor(
    desk: CardTableView,
    private readonly client: CardClient,
  ) {
    this.node = buildNode(btn('明牌', { at: BUTTON_PLACE, size: [190, 62], hidden: true }), 'mpBtn', desk.node);
    UIEventListener.forQuickTaps(this.node).Click(() => {
      client.layOpen();
      this.close();
    });
  }

  /** Hides the button once players are asked to call. After a reconnect, this may be before the countdown has ended. */
  align({ turn }: CardBoard): void {
    if (turn) this.close();
  }

  /** Shows the button with the seconds left, and hides it when they are over. */
  startCountdown(secondsLeft = OFFER_SECONDS): void {
    const hasTimeLeft = secondsLeft > 0;
    this.stop();
    this.node.active = hasTimeLeft;
    setText(this.node, `明牌 (${secondsLeft})`);
    if (hasTimeLeft) this.stop = this.client.later(1, () => this.startCountdown(secondsLeft - 1));
  }

  close(): void {
    this.stop();
    this.node.active = false;
  }
}
