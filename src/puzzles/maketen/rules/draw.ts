import { randomInt, shuffleArray } from '../../../core/tools/random.ts';
import { type Game, openTopOf, openTops, type Plan, tileCountOf, tilesOf } from './Game.ts';
import { hasPair } from './judge.ts';
import { isPair, PROPS } from './tiles.ts';

/** How many equal prop tiles (tiles with an effect) may be face up at once. */
const MAX_PROPS = 4;
/**
 * To get the player stuck, a plan makes pairs less likely with every draw. By the draw where the player should be
 * stuck, the chance has fallen by this many percent.
 */
const DEAD_END_PERCENT = 60;

/** Number of values drawn from the pile so far or, in the endless game, of tiles turned up. */
export const countDraws = ({ rest, pile, endless }: Game): number => endless?.turns ?? rest - pile.length;

/** Returns false if there is no plan, or if it has no rows and therefore no effect. */
export const hasPlan = (plan: Plan | null | undefined): plan is Plan =>
  [plan?.strategy, plan?.variable_1, plan?.variable_2].some((ranges) => ranges && Object.keys(ranges).length > 0);

/**
 * Returns the value of the next tile, and removes it from the pile. The game's plan makes it more or less likely that
 * the tile forms a pair.
 */
export function drawPlannedValue(game: Game): number {
  const wantedValue = shufflePileAndChoose(game);
  const value = takeFromPile(game, wantedValue);
  if (!hasTooMany(game, value)) return value;

  // Put the prop tile back and take another value.
  game.pile.push(value);
  const otherValue = game.pile.find((other) => !hasTooMany(game, other));
  return takeFromPile(game, otherValue);
}

/**
 * Shuffles the pile and returns the value that the next tile should have, or undefined if any value will do. The game's
 * plan decides how likely this value is to form a pair with an open tile.
 */
function shufflePileAndChoose(game: Game): number | undefined {
  const drawNumber = countDraws(game) + 1;
  resetCounts(game, drawNumber);

  const openValues = shuffleArray([...new Set(openTops(game).map(({ value }) => value))]);
  // All values in the pile that form a pair with an open tile.
  const partners = openValues.flatMap((openValue) => game.pile.filter((value) => isPair(openValue, value)));

  // The plan raises or lowers the chance that a random tile would have.
  const randomChance = game.pile.length ? partners.length / game.pile.length : 0;
  const { strategy, run, deadEnds } = biasesOf(game, drawNumber);
  const chance = randomChance + (strategy + run + deadEnds);
  const shouldPair = chance > 0 && randomInt(0, 100) / 100 <= Math.min(1, chance);

  game.pile = shuffleArray(game.pile);

  const isUnbiased = strategy === 0 && run === 0 && deadEnds === 0;
  if (isUnbiased) return undefined;
  return shouldPair ? findPairing(game, partners, openValues) : findBlocking(game, partners);
}

/** Whether the maximum number of prop tiles with this value is already face up. */
function hasTooMany(game: Game, value: number): boolean {
  if (!PROPS.includes(value)) return false;
  const openTiles = tilesOf(game).filter((tile) => tile.isUp && tile.value === value);
  return openTiles.length >= MAX_PROPS;
}

/**
 * Removes a value from the pile and returns it; 0 if the pile is empty. Takes the first one if `value` is undefined or
 * missing.
 */
function takeFromPile({ pile }: Game, value: number | undefined): number {
  const index = value === undefined ? 0 : Math.max(0, pile.indexOf(value));
  const [takenValue = 0] = pile.splice(index, 1);
  return takenValue;
}

/**
 * Returns a value from the pile that forms a pair with an open tile. If there is none, returns one that equals an open
 * tile, or undefined.
 */
function findPairing({ pile }: Game, partners: number[], openValues: number[]): number | undefined {
  return partners[0] ?? pile.find((value) => openValues.includes(value));
}

/**
 * Returns a value that forms no pair with an open tile. If every value in the pile does, returns one that pairs with the
 * column that has the fewest tiles.
 */
function findBlocking({ pile, columns }: Game, partners: number[]): number | undefined {
  const valueWithoutPair = pile.find((value) => !partners.includes(value));
  if (valueWithoutPair !== undefined) return valueWithoutPair;

  const lowestColumnsFirst = [...columns].sort((a, b) => tileCountOf(a) - tileCountOf(b));
  for (const column of lowestColumnsFirst) {
    const openTile = openTopOf(column);
    if (!openTile) continue;

    const partner = pile.find((value) => isPair(value, openTile.value));
    if (partner) return partner;
  }

  return undefined;
}

// ---- the three tables of a plan, whose rows each apply to a range of draws

const clamp = (value: number, limit: number): number => Math.min(Math.max(0, value), limit);

/** Returns the last range that contains this draw, or undefined. */
function rangeAt<Range extends { from: number; to: number }>(
  ranges: readonly Range[],
  drawNumber: number,
): Range | undefined {
  return ranges.findLast(({ from, to }) => drawNumber >= from && drawNumber <= to);
}

function strategyRange({ plan }: Game, drawNumber: number) {
  // Despite their type, rows from the server can have another length. They are ignored.
  const rows = Object.values(plan?.strategy ?? {}).filter((row) => row.length === 3);
  const ranges = rows.map(([from, to, percent]) => ({ from, to, percent }));
  return rangeAt(ranges, drawNumber);
}

function runRange({ plan }: Game, drawNumber: number) {
  const rows = Object.values(plan?.variable_1 ?? {});
  const ranges = rows.map(([[from, to], clearedPercent, maxCleared, stuckPercent, maxStuck]) => {
    return { from, to, clearedPercent, maxCleared, stuckPercent, maxStuck };
  });
  return rangeAt(ranges, drawNumber);
}

function deadEndRange({ plan }: Game, drawNumber: number) {
  const rows = Object.values(plan?.variable_2 ?? {});
  const ranges = rows.map(([maxCount, from, to]) => ({ from, to, maxCount }));
  return rangeAt(ranges, drawNumber);
}

/**
 * At the first draw of a game with `variable_2`, resets how often the player got stuck. At the first draw of each range
 * in `variable_1`, resets the counts in `run`.
 */
function resetCounts(game: Game, drawNumber: number): void {
  const isFirstDraw = drawNumber === 1;
  if (isFirstDraw && game.plan?.variable_2) {
    game.deadEnds.count = 0;
    game.deadEnds.at = 0;
  }

  const isFirstDrawOfRange = runRange(game, drawNumber)?.from === drawNumber;
  if (isFirstDrawOfRange) {
    game.run.cleared = 0;
    game.run.turnsWithoutPair = 0;
  }
}

/**
 * Returns how much each table of the plan changes the chance of a pair, as a fraction: 0.1 adds ten percentage points.
 */
const biasesOf = (game: Game, drawNumber: number) => ({
  strategy: (strategyRange(game, drawNumber)?.percent ?? 0) / 100,
  run: runBias(game, drawNumber),
  deadEnds: deadEndBias(game, drawNumber),
});

/** A pair gets less likely after removed pairs, and more likely after several turns without one. */
function runBias(game: Game, drawNumber: number): number {
  const range = runRange(game, drawNumber);
  if (!range) return 0;

  // Both counts only have an effect up to a maximum.
  const { cleared, turnsWithoutPair } = game.run;
  const furtherTurnsWithoutPair = (turnsWithoutPair ?? 0) - 1;
  const bonusPercent = clamp(furtherTurnsWithoutPair, range.maxStuck) * range.stuckPercent;
  const penaltyPercent = clamp(cleared, range.maxCleared) * range.clearedPercent;
  return (bonusPercent - penaltyPercent) / 100;
}

/** A pair gets less likely with every draw, until the player has been stuck as many times as the plan says. */
function deadEndBias(game: Game, drawNumber: number): number {
  const range = deadEndRange(game, drawNumber);
  if (!range) return 0;

  const { count: timesStuck, at: lastDeadEndDraw } = game.deadEnds;
  if (timesStuck >= range.maxCount) return 0;

  // The dead ends should be spread evenly over the range. The penalty grows from one to the next.
  const drawsPerDeadEnd = Math.max(1, Math.floor((range.to - range.from) / range.maxCount));
  const startDraw = lastDeadEndDraw > 0 ? lastDeadEndDraw : range.from;
  const drawsSinceStart = drawNumber - startDraw;
  const penaltyPercent = (drawsSinceStart * DEAD_END_PERCENT) / drawsPerDeadEnd;
  return -penaltyPercent / 100;
}

/** Updates the counts in `run` after a tile was turned up. */
export function updateRunCounts(game: Game): void {
  const { run } = game;
  if (hasPair(game)) {
    run.turnsWithoutPair = 0;
    return;
  }

  run.turnsWithoutPair = run.turnsWithoutPair === null ? 0 : run.turnsWithoutPair + 1;
  // A single turn without a pair doesn't end a series of removed pairs, but a second one does.
  if (run.turnsWithoutPair === 2) run.cleared = 0;
}
