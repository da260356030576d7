import { Combo } from '../../src/puzzles/maketen/rules/Combo.ts';
import type { Game } from '../../src/puzzles/maketen/rules/Game.ts';
import { isWon } from '../../src/puzzles/maketen/rules/judge.ts';
import { openFirstRow } from '../../src/puzzles/maketen/rules/moves.ts';
import { pairOf, reportHandlers } from '../../src/puzzles/maketen/versus/boards.ts';
import { BOARD_STATE, requests, SKILL } from '../../src/puzzles/maketen/versus/messages.ts';

/** The most points that a pair can score: the longest chain, doubled, with all tiles that a bomb can remove. */
const MAX_GAIN = 2 * (320 + 16 * 5);

/** The server's copy of a player's board, with the score. */
export class Side {
  score = 0;
  /** The points for the last pair, and when the score last changed. */
  gain = 0;
  since = 0;
  state: number = BOARD_STATE.playing;
  readonly combo = new Combo();
  /** The values of all tiles in the game, wherever they are now. */
  private readonly values: readonly number[];
  /**
   * True while the points for the last pair haven't been reported. Until then, all removed tiles belong to that pair.
   */
  private isPairOpen = false;

  constructor(readonly game: Game) {
    this.values = [...game.columns.flat().map((tile) => tile!.value), ...game.reserve].filter((value) => value);
    openFirstRow(game);
  }

  get isDone(): boolean {
    return this.state >= BOARD_STATE.dead;
  }

  /** In the endless game, every tile that isn't visible on the board can still be drawn. */
  get left(): number[] {
    if (!this.game.endless) return this.game.reserve;
    const left = [...this.values];
    for (const tile of [...this.game.columns.flat(), this.game.supply])
      if (tile && left.includes(tile.value)) left.splice(left.indexOf(tile.value), 1);
    return left;
  }

  /**
   * Applies a move that the client reports. Returns false if it is impossible, because the client then shows a
   * different board than the server's.
   */
  hear(id: number, report: any): boolean {
    if (id === requests.TILES_REMOVED && !this.isPairOpen) {
      if (!pairOf(this.game, report)) return false;
      this.isPairOpen = true;
    }
    if (id === requests.SKILL && report.type === SKILL.double) this.combo.addDouble();
    if (id === requests.SKILL && report.type === SKILL.delay) this.combo.addDelay();
    reportHandlers[id]?.(this.game, report);
    return true;
  }

  /** Each pair scores only once. */
  gainPoints(points: number, index: number, now: number): boolean {
    if (!this.isPairOpen || this.isDone) return false;
    this.isPairOpen = false;
    this.gain = Math.min(MAX_GAIN, Math.max(0, points));
    this.score += this.gain;
    this.since = now;
    this.combo.addPairAt(index);
    return true;
  }

  finish(state: number): boolean {
    if (this.isDone || (state === BOARD_STATE.cleared && !isWon(this.game))) return false;
    this.state = state;
    return true;
  }
}
