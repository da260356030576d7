import { suitOf, tileOf } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import {
  countsOf,
  DRAGONS,
  missingPairs,
  missingTileCount,
  missingTriplets,
  missingWithRuns,
  PLAIN_VALUES,
} from '../../src/table/rules/blocks.ts';
import { FULL_HAND_SIZE, type WinRules } from '../../src/table/rules/hand.ts';
import type { Choice, Hand } from './Hand.ts';

/** A kind of winning hand that a bot can aim for, such as triplets in a single suit. */
export interface Plan {
  /** What the hand consists of: any sets and a pair, triplets and a pair, or seven pairs. */
  groups: 'sets' | 'triplets' | 'pairs';
  /** If present, the sets have to include these runs, which are one of the `DRAGONS`. */
  dragonRuns?: readonly number[];
  /** The suits that the hand may contain, as returned by `suitOf`. Other tiles are useless. */
  suits: readonly number[];
  rules: WinRules;
}

/** What `suitOf` returns for tiles without a suit, such as winds and dragons. */
const HONOURS = 0;

/**
 * Chooses what a bot aims for: the kind of hand that it can complete soonest. Among several, it prefers the one that wins
 * most in this game. If bots took longer for valuable hands, the other players would lose clearly more.
 */
export function choosePlan(hand: Hand, seat: Seat): Plan {
  const values = hand.valuesOf(seat);
  const plans = possiblePlans(hand, seat, values);
  const distances = plans.map((plan) => distanceOf(plan, values));
  const shortestDistance = Math.min(...distances);
  const nearestPlans = plans.filter((_, index) => distances[index] === shortestDistance);

  const worths = nearestPlans.map((plan) => hand.worthOf(seat, exampleOf(plan, values)).times);
  return nearestPlans[worths.indexOf(Math.max(...worths))]!;
}

/** Returns for how many tiles the player has to wait. */
function distanceOf(plan: Plan, hand: readonly number[]): number {
  const missing = missingTiles(plan, hand);
  // Pairs take twice as long, because the player has to draw the tiles. Only the last one can also be won on a discard.
  return plan.groups === 'pairs' && missing > 0 ? 2 * missing - 1 : missing;
}

/** Returns the kinds of hands that the player could still get. The first one has no restrictions. */
function possiblePlans(hand: Hand, seat: Seat, values: readonly number[]): Plan[] {
  const { melds } = hand.board.seats[seat]!;
  const { winRules } = hand;
  const meldedSuits = melds.map(({ tiles }) => suitOf(tiles[0]!.value));
  const plainValues = values.filter((value) => !winRules.wild?.includes(value));
  const allSuits = [...new Set([...plainValues.map(suitOf), ...meldedSuits])];
  const plans: Plan[] = [];

  // One suit, with or without honours, or all of them.
  const singleSuits = allSuits.flatMap((suit) => (allSuits.includes(HONOURS) ? [[suit], [suit, HONOURS]] : [[suit]]));
  for (const suits of [allSuits, ...singleSuits]) {
    const fitsMelds = meldedSuits.every((suit) => suits.includes(suit));
    if (!fitsMelds) continue;

    // Only plain hands need a certain pair.
    const rules = suits === allSuits ? winRules : { ...winRules, pillars: false };
    const hasRuns = suits.some((suit) => suit !== HONOURS);
    const canHavePairs = winRules.sevenPairs !== false && values.length >= FULL_HAND_SIZE;
    if (hasRuns) plans.push({ groups: 'sets', suits, rules });
    plans.push({ groups: 'triplets', suits, rules });
    if (canHavePairs) plans.push({ groups: 'pairs', suits, rules });
  }

  const possibleDragons = DRAGONS.filter(([firstTile]) => allSuits.includes(suitOf(firstTile!)));
  for (const dragonRuns of possibleDragons) {
    plans.push({ groups: 'sets', dragonRuns, suits: allSuits, rules: winRules });
  }

  return plans;
}

/** Whether the planned hand can contain this meld. */
export function allowsMeld({ groups, dragonRuns, suits, rules }: Plan, { code, tiles }: Choice): boolean {
  if (groups === 'pairs') return false;
  const canHaveChows = groups === 'sets' && !dragonRuns;
  if (code === Opt_Enum_MJ.OPT_CHI && !canHaveChows) return false;
  return tiles.every((value) => suits.includes(suitOf(value)) || rules.wild?.includes(value));
}

/** Returns how many tiles a hand lacks to win as planned: 0 is a win, 1 a ready hand. */
export function missingTiles({ groups, dragonRuns, suits, rules }: Plan, hand: readonly number[]): number {
  const { wild = [], pillars } = rules;
  const usefulTiles = hand.filter((value) => suits.includes(suitOf(value)) && !wild.includes(value));
  const wildTiles = wild.length ? hand.filter((value) => wild.includes(value)).length : 0;
  const counts = countsOf(usefulTiles);
  const sets = Math.floor(hand.length / 3);

  if (groups === 'pairs') return missingPairs(counts, wildTiles);
  if (groups === 'triplets') return missingTriplets(counts, sets, wildTiles);
  if (dragonRuns) return missingWithRuns(counts, sets, dragonRuns, { wild: wildTiles, pillars });
  return missingTileCount(counts, sets, wildTiles, pillars);
}

/** The lowest numbers in the runs of an example, chosen so that the runs together form no valuable pattern. */
const RUN_STARTS = [1, 2, 5, 6, 3];

/** Returns a winning hand of this kind, so that the game can tell what it is worth. */
function exampleOf({ groups, dragonRuns, suits, rules }: Plan, hand: readonly number[]): number[] {
  const { values = PLAIN_VALUES, wild = [] } = rules;
  const sets = Math.floor(hand.length / 3);

  // The tiles of which the player holds most come first.
  const counts = countsOf(hand);
  const isAllowed = (value: number) => suits.includes(suitOf(value)) && !wild.includes(value);
  const allowedValues = [...new Set([...hand, ...values])].filter(isAllowed);
  allowedValues.sort((a, b) => counts[b]! - counts[a]!);

  if (groups === 'pairs') return allowedValues.slice(0, 7).flatMap((value) => [value, value]);
  if (groups === 'triplets') {
    const triplets = allowedValues.slice(0, sets).flatMap((value) => [value, value, value]);
    const pair = allowedValues.slice(sets, sets + 1).flatMap((value) => [value, value]);
    return [...triplets, ...pair];
  }

  const tilesOfRun = (first: number) => [first, first + 1, first + 2];
  if (dragonRuns) {
    // The other tiles are of another suit, so that the hand is only worth more because of the dragon.
    const otherSuit = [1, 2].find((suit) => suit !== suitOf(dragonRuns[0]!))!;
    const runs = [...dragonRuns, tileOf(otherSuit, 2), tileOf(otherSuit, 3)].slice(0, sets);
    const pair = tileOf(otherSuit, 6);
    return [...runs.flatMap(tilesOfRun), pair, pair];
  }

  const runSuits = suits.filter((suit) => suit !== HONOURS);
  const runs = RUN_STARTS.slice(0, sets).flatMap((number, index) =>
    tilesOfRun(tileOf(runSuits[index % runSuits.length]!, number)),
  );
  const pair = allowedValues.find((value) => suitOf(value) === HONOURS) ?? tileOf(runSuits[0]!, 9);
  return [...runs, pair, pair];
}
