import { globalData } from '../../../core/state/GlobalData.ts';
import type { Combo } from '../rules/Combo.ts';
import { BOARD_STATE } from './messages.ts';

/** State of one player in a make-ten game against others. */
export class MatchPlayer {
  score = 0;
  /** Points that the player earned for their last pair. */
  gain = 0;
  state: number = BOARD_STATE.playing;
  /** The number of points that ends the game; 0 if there is no such target. */
  target = 0;
  canBeWatched = false;

  constructor(
    readonly uid: number,
    readonly seat: number,
    public combo: Combo,
  ) {}

  get isOwn(): boolean {
    return this.uid === globalData.myUid;
  }

  get isDone(): boolean {
    return this.state >= BOARD_STATE.dead;
  }
}
