import { clock, type Stop } from '../../src/engine/clock.ts';
import { addPairToChain, Combo } from '../../src/puzzles/maketen/rules/Combo.ts';
import { type Game, landingRow, type Tile } from '../../src/puzzles/maketen/rules/Game.ts';
import { bestPair, hasPair, isStuck, isWon } from '../../src/puzzles/maketen/rules/judge.ts';
import { drawSupply, dropSupply, openFirstRow, removePair } from '../../src/puzzles/maketen/rules/moves.ts';
import { Reporter, type Send } from '../../src/puzzles/maketen/versus/Reporter.ts';

/**
 * Returns how long the bot takes for a move, in milliseconds. Now and then it takes so long that its chain of pairs
 * breaks.
 */
function randomDelay(): number {
  const usualDelay = 2200 + Math.random() * 2200;
  const isDistracted = Math.random() < 0.12;
  return isDistracted ? usualDelay + 7000 : usualDelay;
}

/** How many times faster the bot plays while another player waits for it to finish. */
const HURRY_SPEED = 3;
/** How long a chain of pairs lasts without a new one, in milliseconds. */
const CHAIN_TIME = 8000;

/** Plays a board like a person, and reports its moves in the same way. */
export class ComputerPlayer {
  private combo = new Combo();
  private readonly reporter: Reporter;
  private score = 0;
  private speed = 1;
  /**
   * How long the bot would have needed since its last pair at normal speed, in milliseconds. It may really have played
   * faster.
   */
  private sinceLastPair = 0;
  private stopThinking: Stop = () => {};

  constructor(
    readonly game: Game,
    send: Send,
  ) {
    this.reporter = new Reporter(send);
    openFirstRow(game);
    this.think();
  }

  stop(): void {
    this.stopThinking();
  }

  /** Makes the bot play faster. Called when the other player has finished. */
  hurry(): void {
    this.speed = HURRY_SPEED;
  }

  private think(): void {
    const time = randomDelay();
    this.sinceLastPair += time;
    this.stopThinking = clock.after(time / this.speed, () => {
      this.move();
      this.endOrContinue();
    });
  }

  private move(): void {
    const pair = bestPair(this.game);
    if (pair) this.playPair(pair);
    else this.dropSupplyTile();
  }

  private playPair(pair: readonly Tile[]): void {
    const { game, reporter } = this;
    const outcome = removePair(game, pair);
    reporter.onPairRemoved(game, outcome);

    // Hurrying must not bring more points, so the chain breaks as it would at normal speed.
    const isChainBroken = this.speed > 1 && this.sinceLastPair > CHAIN_TIME;
    if (isChainBroken) this.combo = new Combo();
    this.sinceLastPair = 0;

    const gain = addPairToChain(this.combo, outcome);
    this.score += gain;
    reporter.onScored(this.score, this.combo.index, gain);
  }

  private endOrContinue(): void {
    const { game, reporter } = this;
    if (isWon(game)) {
      reporter.onEnded(true);
    } else if (isStuck(game)) {
      reporter.onEnded(false);
    } else {
      if (!hasPair(game) && !game.supply) reporter.onSupplyDrawn(game, drawSupply(game));
      this.think();
    }
  }

  /** Drops the supply tile where there is room, because no other tile pairs with it. */
  private dropSupplyTile(): void {
    const column = this.game.columns.findIndex((tiles) => landingRow(tiles) >= 0);
    const tile = this.game.supply;
    const row = dropSupply(this.game, column);
    if (tile && row >= 0) this.reporter.onSupplyDropped(tile, { column, row });
  }
}
