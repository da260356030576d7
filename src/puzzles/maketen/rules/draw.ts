import { randomInt, shuffleArray } from '../../../core/tools/random.ts';
import { type Game, heightOf, type Plan, tilesOf, topOf, topsOf } from './Game.ts';
import { hasPair } from './judge.ts';
import { isPair, PROPS } from './tiles.ts';

/** How many equal prop tiles may be face up at once. */
const MAX_PROPS = 4;

/** Number of values drawn from the pile so far. */
export const drawsOf = ({ rest, pile, endless }: Game): number => endless?.turns ?? rest - pile.length;

export const hasPlan = (plan: Plan | null | undefined): plan is Plan =>
  [plan?.strategy, plan?.variable_1, plan?.variable_2].some((windows) => windows && Object.keys(windows).length > 0);

/** Draws the value of the next tile that is turned up. The plan makes it more or less likely to form a pair. */
export function drawPlanned(game: Game): number {
  const openValues = shuffleArray([...new Set(topsOf(game).map(({ value }) => value))]);
  const partners = openValues.flatMap((value) => game.pile.filter((other) => isPair(value, other)));
  const terms = termsOf(game, drawsOf(game) + 1);
  const chance =
    (game.pile.length ? partners.length / game.pile.length : 0) + terms.reduce((sum, term) => sum + term, 0);
  const isUnbiased = terms.every((term) => term === 0);
  const shouldPair = chance > 0 && randomInt(0, 100) / 100 <= Math.min(1, chance);
  game.pile = shuffleArray(game.pile);
  const wantedValue = isUnbiased
    ? undefined
    : shouldPair
      ? findPairing(game, partners, openValues)
      : findBlocking(game, partners);
  const value = takeFromPile(game, wantedValue);
  if (!isCrowded(game, value)) return value;
  game.pile.push(value);
  return takeFromPile(
    game,
    game.pile.find((other) => !isCrowded(game, other)),
  );
}

const isCrowded = (game: Game, value: number): boolean =>
  PROPS.includes(value) && tilesOf(game).filter((tile) => tile.isUp && tile.value === value).length >= MAX_PROPS;

/** Removes a value from the pile and returns it. Without `value`, takes the first one. */
function takeFromPile({ pile }: Game, value: number | undefined): number {
  return pile.splice(Math.max(0, value === undefined ? 0 : pile.indexOf(value)), 1)[0] ?? 0;
}

function findPairing({ pile }: Game, partners: number[], openValues: number[]): number | undefined {
  return partners[0] ?? pile.find((value) => openValues.includes(value));
}

/**
 * Returns a value that forms no pair. If every value does, returns one that pairs with the column that has the fewest
 * tiles.
 */
function findBlocking({ pile, columns }: Game, partners: number[]): number | undefined {
  const other = pile.find((value) => !partners.includes(value));
  if (other !== undefined) return other;
  for (const column of [...columns].sort((a, b) => heightOf(a) - heightOf(b))) {
    const top = topOf(column);
    const partner = top && pile.find((value) => isPair(value, top.value));
    if (partner) return partner;
  }
  return undefined;
}

const isBetween = (drawNumber: number, [from, to]: readonly number[]): boolean =>
  drawNumber >= from! && drawNumber <= to!;
const clamp = (value: number, limit: number): number => Math.min(Math.max(0, value), limit);

/** Returns what each of the three kinds of ranges adds to the chance of a pair at draw `drawNumber`. */
function termsOf(game: Game, drawNumber: number): [strategy: number, run: number, deadEnds: number] {
  const { strategy, variable_1, variable_2 } = game.plan ?? {};
  const strategyRow = Object.values(strategy ?? {}).findLast((row) => row.length === 3 && isBetween(drawNumber, row));
  const runRow = Object.values(variable_1 ?? {}).findLast(([window]) => isBetween(drawNumber, window));
  if (variable_2 && drawNumber === 1) Object.assign(game.deadEnds, { count: 0, at: 0 });
  const deadEndRow = Object.values(variable_2 ?? {}).findLast(([, ...window]) => isBetween(drawNumber, window));
  return [
    (strategyRow?.[2] ?? 0) / 100,
    runRow ? runTerm(game, drawNumber, runRow) : 0,
    deadEndRow ? deadEndTerm(game, drawNumber, deadEndRow) : 0,
  ];
}

type RunRow = NonNullable<Plan['variable_1']>[string];

function runTerm({ run }: Game, drawNumber: number, [[from], cleared, mostCleared, stuck, mostStuck]: RunRow): number {
  if (drawNumber === from) Object.assign(run, { cleared: 0, stuck: -1 });
  return (clamp(run.stuck, mostStuck) * stuck - clamp(run.cleared, mostCleared) * cleared) / 100;
}

function deadEndTerm({ deadEnds }: Game, drawNumber: number, [count, from, to]: readonly number[]): number {
  if (deadEnds.count >= count!) return 0;
  const steps = drawNumber - (deadEnds.at > 0 ? deadEnds.at : from!);
  const length = Math.max(1, Math.floor((to! - from!) / count!));
  return (-steps * 60) / length / 100;
}

/** Updates the counts in `run` after a tile was turned up. */
export function updateRunCounts(game: Game): void {
  const { run } = game;
  run.stuck = hasPair(game) ? -1 : run.stuck + 1;
  if (run.stuck === 1) run.cleared = 0;
}
