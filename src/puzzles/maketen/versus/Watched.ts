/*
 * Keeps a game built from a told board, applies each report to it and then lays it out anew.
 */
import type { c10ttlGameDesk } from '../board/c10ttlGameDesk.ts';
import type { Game } from '../rules/Game.ts';
import { follow, toldGame } from './boards.ts';

interface Board {
  pSite: number;
  paiArr: Parameters<typeof toldGame>[1]['paiArr'];
  b_paival: number;
  leftnum: number;
}

/** The board of the other player, as he goes on. */
export class Watched {
  private readonly game: Game;

  constructor(
    private readonly desk: c10ttlGameDesk,
    { paiArr, b_paival, leftnum }: Board,
  ) {
    // Only the count of the remaining tiles is given, so a `leftnum` of 3 becomes [0, 0, 0].
    this.game = toldGame(false, { paiArr, supply: b_paival, leftpai_Arr: Array(leftnum).fill(0) });
    this.draw();
  }

  follow(id: number, report: object): void {
    // An id without a handler leaves the game unchanged.
    follow[id]?.(this.game, report);
    this.draw();
  }

  private draw(): void {
    this.desk.lay(this.game, 'over');
  }
}
