import { clamp } from '../../src/engine/math.ts';
import { Combo } from '../../src/puzzles/maketen/rules/Combo.ts';
import { type Game, UNDECIDED_VALUE } from '../../src/puzzles/maketen/rules/Game.ts';
import { isWon } from '../../src/puzzles/maketen/rules/judge.ts';
import { openFirstRow } from '../../src/puzzles/maketen/rules/moves.ts';
import { pairOf, reportHandlers } from '../../src/puzzles/maketen/versus/boards.ts';
import { BOARD_STATE, requests, SKILL } from '../../src/puzzles/maketen/versus/messages.ts';

/**
 * Maximum points for one pair: 320 for a long chain of pairs and 5 for each of 16 tiles removed by two bombs, all
 * doubled.
 */
const MAX_GAIN = 2 * (320 + 16 * 5);

/** The server's copy of a player's board, with the score. */
export class Side {
  score = 0;
  /** The points for the last pair. */
  gain = 0;
  /** When the score last changed. */
  scoredAt = 0;
  state: number = BOARD_STATE.playing;
  readonly combo = new Combo();
  /** The values of all tiles in the game, wherever they are now. */
  private readonly values: readonly number[];
  /**
   * True while the points for the last pair haven't been reported. Until then, all removed tiles belong to that pair.
   */
  private isPairUnscored = false;

  constructor(readonly game: Game) {
    const valuesOnBoard = game.columns.flat().map((tile) => tile!.value);
    this.values = [...valuesOnBoard, ...game.reserve].filter((value) => value !== UNDECIDED_VALUE);
    openFirstRow(game);
  }

  get isDone(): boolean {
    return this.state >= BOARD_STATE.dead;
  }

  /** The values that can still be drawn. In the endless game, these are all that aren't visible on the board. */
  get remainingValues(): number[] {
    const { columns, supply, reserve, endless } = this.game;
    if (!endless) return reserve;

    const remainingValues = [...this.values];
    for (const tile of [...columns.flat(), supply]) {
      const index = tile ? remainingValues.indexOf(tile.value) : -1;
      if (index >= 0) remainingValues.splice(index, 1);
    }

    return remainingValues;
  }

  /**
   * Applies a move that the client reports. Returns false if it removes an impossible pair, because the client then
   * shows a different board than the server's.
   */
  applyReport(id: number, report: any): boolean {
    const isNewPair = id === requests.TILES_REMOVED && !this.isPairUnscored;
    if (isNewPair) {
      const isPossible = !!pairOf(this.game, report);
      if (!isPossible) return false;
      this.isPairUnscored = true;
    }

    if (id === requests.SKILL) {
      if (report.type === SKILL.double) this.combo.addDouble();
      if (report.type === SKILL.delay) this.combo.addDelay();
    }

    const changeBoard = reportHandlers[id];
    changeBoard?.(this.game, report);

    return true;
  }

  /** Adds the points for the last pair. Returns false if it has already scored, or if the board has ended. */
  scorePair(points: number, chainIndex: number, now: number): boolean {
    if (!this.isPairUnscored || this.isDone) return false;

    this.isPairUnscored = false;
    this.gain = clamp(points, 0, MAX_GAIN);
    this.score += this.gain;
    this.scoredAt = now;
    this.combo.addPairAt(chainIndex);

    return true;
  }

  /** Ends the board. Returns false if it has already ended, or if the player wrongly claims to have cleared it. */
  finish(state: number): boolean {
    const isFalseClaim = state === BOARD_STATE.cleared && !isWon(this.game);
    if (this.isDone || isFalseClaim) return false;
    this.state = state;
    return true;
  }
}
