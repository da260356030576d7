import { globalData } from '../../../core/state/GlobalData.ts';
import type { Combo } from '../rules/Combo.ts';
import { STATE } from './messages.ts';

/** How one of the players stands, as the server tells it. */
export class Rival {
  score = 0;
  /** For his last pair. */
  gain = 0;
  state: number = STATE.playing;
  /** Points that end the game; 0 without such an end. */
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
    return this.state >= STATE.dead;
  }
}
