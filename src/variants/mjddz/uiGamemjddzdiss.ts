import { areTeammates } from '../../cards/board/CardBoard.ts';
import { UiPokerDiss } from '../../cards/windows/UiPokerDiss.ts';
import { roomOf } from '../../table/client/roomOf.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import { settlementLayout } from '../../table/screens/settlementLayout.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiGamemjddzdiss: uiGamemjddzdiss;
  }
}

/** A win or loss counts as big if it is at least this many times the stake, as raised during the hand. */
const BIG_FACTOR = 2;

/** Returns the image that describes the player's result, such as a big win. */
function outcomeOf(score: number, handStake: number): string {
  if (!score) return 'word-draw';
  const isBig = Math.abs(score) >= BIG_FACTOR * handStake;
  if (score > 0) return isBig ? 'tiles/call-dasheng' : 'tiles/call-xiaosheng';
  return isBig ? 'tiles/call-dabai' : 'tiles/call-xiaobai';
}

/** Settlement of a hand of Dou-Di-Zhu with tiles. */
@window('ui_mjddz://uiGamemjddzdiss', settlementLayout)
export class uiGamemjddzdiss extends UiPokerDiss {
  protected override outcomeWordOf(score: number): string {
    return outcomeOf(score, this.data.times * (roomOf()?.stake ?? 1));
  }

  /**
   * The multiple is computed from the amount won or lost, because `data.times` doesn't include the factor for the
   * places in which the players finished, or for playing against three others.
   */
  protected override timesOf(score: number): number {
    return Math.round(Math.abs(score) / (roomOf()?.stake ?? 1));
  }

  /**
   * Returns the image that marks the player who played alone, a teammate or an opponent. The player's own row has none,
   * because the factors of their result are there. These include playing alone.
   */
  protected override roleOf(site: Seat): string | null {
    const { board } = this.data;
    if (site === board.own) return null;
    if (site === board.landlord) return 'art://tiles/op-hou';
    return areTeammates(board, board.own, site) ? 'art://tiles/mark-teammate' : 'art://tiles/mark-opponent';
  }
}
