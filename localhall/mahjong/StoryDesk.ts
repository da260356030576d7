import { clock } from '../../src/engine/clock.ts';
import { common } from '../../src/table/protocol/common.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import type { MessageId } from '../../src/table/protocol/TableMessages.ts';
import { PLAIN_VALUES } from '../../src/table/rules/blocks.ts';
import type { Desk } from '../Desk.ts';
import { MahjongDesk } from './MahjongDesk.ts';
import { StoryHand, storyWall } from './StoryHand.ts';
import { shuffled } from './Wall.ts';

/**
 * Time limits in the story for new players, in seconds: for opening the table, and for each answer. They are long
 * because the story is first shown above the table, which can take most of a minute on a slow phone.
 */
const TIME_LIMITS = { arrival: 60, answer: 90 };

/** The desk of the story for new players, in which the player takes over in the middle of a hand. */
export class StoryDesk extends MahjongDesk {
  declare hand: StoryHand;
  protected override readonly phases = { afterPlay: [this.revealHands, this.sendSettlement] };
  private hasArrived = false;

  constructor(desk: Desk) {
    const rules = { chow: false, winOnDiscard: false, undrawnTiles: 0 };
    super(desk, { rules, messages: common, handClass: StoryHand }, storyWall(shuffled(PLAIN_VALUES)));
  }

  protected override waitUntilReady(): void {
    this.hand.playBefore();
    this.stage = 'played';
    // The player must receive the table before the question.
    this.waitForAll(common.OPT_RECONECT, TIME_LIMITS.arrival, () => clock.after(0, () => this.continueHand()));
  }

  protected override get answerSeconds(): number {
    return TIME_LIMITS.answer;
  }

  protected override sendWholeTable(seat: Seat): void {
    this.hasArrived = true;
    super.sendWholeTable(seat);
  }

  /** Until the player has arrived, their client has no table that could receive messages. */
  override sendTo(seat: Seat, id: MessageId, draft: any): void {
    if (this.hasArrived) super.sendTo(seat, id, draft);
  }

  /**
   * The client makes the settlement from `change` (in hundredths of the stake) when it receives `FRIEND_ROOM_RESULT`.
   */
  private sendSettlement(next: () => void): void {
    const scoreArr = this.scores().map((score, pSite) => ({
      pSite,
      change: (100 * score) / this.desk.stake,
      txt: score > 0 ? this.hand.outcome!.kinds[0]!.name : '',
    }));

    this.sendAll(common.OPT_RESULT, { scoreArr });
    this.sendAll(common.FRIEND_ROOM_RESULT, {});
    next();
  }
}
