import { numberOf, type SeatTiles, suitOf } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import type { Seat } from '../../src/table/protocol/seats.ts';
import { countsOf, PLAIN_VALUES } from '../../src/table/rules/blocks.ts';
import { withoutTile, withoutTiles } from '../../src/table/rules/hand.ts';
import type { Choice, Hand } from './Hand.ts';
import { allowsMeld, choosePlan, missingTiles, type Plan } from './plans.ts';

const { OPT_CHU_PAI, OPT_HU, OPT_GUO, OPT_CHI, OPT_PENG, OPT_MGANG, OPT_AGANG, OPT_BGANG } = Opt_Enum_MJ;
const MELDS: readonly number[] = [OPT_CHI, OPT_PENG, OPT_MGANG, OPT_AGANG, OPT_BGANG];
const { OPT_BAOTING, LIANG_DAO, SHANG_DA_TAI, OPT_JIABEI } = Opt_Enum_MJ;
/** Risky moves: they restrict the hand from then on, or pass up a win for a more valuable one. */
const RISKY_MOVES: readonly number[] = [OPT_BAOTING, LIANG_DAO, SHANG_DA_TAI, OPT_JIABEI];
/** Once fewer tiles than this are left, other players may have ready hands, so safe discards are preferred. */
const LATE_TILES_LEFT = 32;

/**
 * Chooses a sensible move without looking at the other hands. `choosePlan` decides what the bot aims for, and each move
 * brings it closer to that.
 */
export function chooseMove(hand: Hand, seat: Seat): Choice {
  const choices = hand.openChoices.get(seat)!;
  const bestMove = hand.findBestMove(seat) ?? choices.find(({ code }) => code === OPT_HU);
  if (bestMove) return bestMove;

  const canDiscard = choices.some(({ code }) => code === OPT_CHU_PAI);
  const canPass = choices.some(({ code }) => code === OPT_GUO);
  const canClaim = choices.some(({ code, tiles }) => code !== OPT_GUO && tiles.length > 0);
  if (canDiscard) return chooseKongOrDiscard(hand, seat, choices);
  if (canPass && canClaim) return chooseClaim(hand, seat, choices);

  // Otherwise, the player has to lay tiles aside, or answers a question that only this game asks. In both cases, the
  // first choice is a good one.
  return choices[0]!;
}

function chooseKongOrDiscard(hand: Hand, seat: Seat, choices: readonly Choice[]): Choice {
  const values = hand.valuesOf(seat);
  const kongs = choices.filter(({ code }) => code !== OPT_CHU_PAI);
  if (kongs.length) {
    const plan = choosePlan(hand, seat);
    const goodKong = kongs.find((choice) => keepsDistance(values, choice, plan));
    if (goodKong) return goodKong;
  }

  const discards = choices.filter(({ code }) => code === OPT_CHU_PAI).map(({ tiles }) => tiles[0]!);
  return { code: OPT_CHU_PAI, tiles: [chooseDiscard(hand, seat, values, discards)] };
}

/** Claims a tile only if the hand is then closer to a win or, for a kong, at least as close as before. */
function chooseClaim(hand: Hand, seat: Seat, choices: readonly Choice[]): Choice {
  const plan = choosePlan(hand, seat);
  const currentDistance = missingTiles(plan, hand.valuesOf(seat));
  const isUseful = (claim: Choice) => {
    if (!allowsMeld(plan, claim)) return false;
    const newDistance = distanceAfterClaim(hand, seat, claim, plan);
    // A kong may leave the hand as close to a win as before, because the player also draws a tile for it.
    return newDistance < currentDistance || (claim.code === OPT_MGANG && newDistance === currentDistance);
  };

  const usefulClaim = choices.filter(({ code }) => code !== OPT_GUO).find(isUseful);
  return usefulClaim ?? { code: OPT_GUO, tiles: [] };
}

/** Chooses a move in auto-play: like `chooseMove`, but without risky moves unless the hand couldn't win otherwise. */
export function chooseForAbsent(hand: Hand, seat: Seat): Choice {
  const requiredChoice = hand.requiredChoice(seat);
  if (requiredChoice) return requiredChoice;

  // `chooseMove` reads the choices from the hand, so the risky ones are hidden there for a moment.
  const allChoices = hand.openChoices.get(seat)!;
  const safeChoices = allChoices.filter(({ code }) => !RISKY_MOVES.includes(code));
  hand.openChoices.set(seat, safeChoices);

  const choice = chooseMove(hand, seat);
  hand.openChoices.set(seat, allChoices);

  return choice;
}

/**
 * Whether a kong leaves the hand at least as close to a win as before. The kong uses up tiles that could form runs, but
 * the player also draws a tile for it.
 */
function keepsDistance(values: number[], choice: Choice, plan: Plan): boolean {
  const { code, tiles } = choice;
  if (MELDS.includes(code) && !allowsMeld(plan, choice)) return false;

  const tilesFromHand = code === OPT_BGANG ? tiles.slice(-1) : tiles;
  const remaining = withoutTiles(values, tilesFromHand);
  return missingTiles(plan, remaining) <= missingTiles(plan, values);
}

/** Returns how many tiles the hand would lack to win after a claim and the best discard that follows it. */
function distanceAfterClaim(hand: Hand, seat: Seat, { code, tiles }: Choice, plan: Plan): number {
  const tilesFromHand = withoutTile(tiles, hand.claimedOf(seat, tiles));
  const remaining = withoutTiles(hand.valuesOf(seat), tilesFromHand);
  const mustDiscard = code === OPT_CHI || code === OPT_PENG;
  if (!mustDiscard) return missingTiles(plan, remaining);

  const distances = [...new Set(remaining)].map((discard) => missingTiles(plan, withoutTile(remaining, discard)));

  return Math.min(...distances);
}

/** Chooses one of `discards`. Keeps wild tiles as long as there are others. */
export function chooseDiscard(hand: Hand, seat: Seat, values: number[], discards: number[]): number {
  const { wild } = hand.board;
  const plainDiscards = discards.filter((value) => !wild.includes(value));
  return bestDiscard(hand, seat, values, plainDiscards.length ? plainDiscards : discards);
}

/**
 * Prefers the discard that keeps the hand closest to a win, then the one that leaves the most useful draws. Late in the
 * hand, it prefers safe discards unless the hand is ready or nearly so.
 */
function bestDiscard(hand: Hand, seat: Seat, values: number[], discards: number[]): number {
  const plan = choosePlan(hand, seat);
  const seenCounts = countsOf([...values, ...visibleTiles(hand.board.seats)]);
  const isLate = hand.tilesLeft < LATE_TILES_LEFT;
  // Counts the tiles that the hand lacks after a discard, plus, late in the hand, a fraction for the risk that another
  // player wins on the discard.
  const costOf = (value: number) => {
    const distance = missingTiles(plan, withoutTile(values, value));
    const isNearlyReady = distance <= 2;
    return isLate && !isNearlyReady ? distance + dangerOf(value, seenCounts) : distance;
  };

  const costs = discards.map(costOf);
  const lowestCost = Math.min(...costs);
  const cheapestDiscards = discards.filter((_, index) => costs[index] === lowestCost);
  if (cheapestDiscards.length === 1) return cheapestDiscards[0]!;

  // Several discards leave the hand equally close to a win. The more draws then help, the better.
  const ratedDiscards = cheapestDiscards.map((value) => {
    const usefulDraws = countUsefulDraws(withoutTile(values, value), seenCounts, plan);
    return { value, rating: 10 * usefulDraws - usefulnessOf(value, values) };
  });

  // Among equally good discards, bots at different seats prefer different tiles, so that they don't all play in the
  // same way.
  const preferenceOf = (value: number) => (value + seat) % 7;
  ratedDiscards.sort((a, b) => b.rating - a.rating || preferenceOf(a.value) - preferenceOf(b.value));

  return ratedDiscards[0]!.value;
}

const visibleTiles = (seats: SeatTiles[]): number[] =>
  seats
    .flatMap(({ discards, melds }) => [...discards, ...melds.flatMap(({ tiles }) => tiles)])
    .map(({ value }) => value);

/** The number of unseen tiles that bring the hand closer to a win. */
function countUsefulDraws(hand: number[], seenCounts: Uint8Array, plan: Plan): number {
  const currentDistance = missingTiles(plan, hand);
  const { values = PLAIN_VALUES, copies = 4 } = plan.rules;
  const isUseful = (value: number) => isNear(hand, value) && missingTiles(plan, [...hand, value]) < currentDistance;
  return values.filter(isUseful).reduce((sum, value) => sum + copies - seenCounts[value]!, 0);
}

const isNear = (hand: number[], value: number) => hand.some((other) => Math.abs(other - value) <= 2);

/**
 * How well a tile fits in with the others. The middle of a suit can form more runs. Winds and dragons form none, so only
 * equal ones fit together.
 */
function usefulnessOf(value: number, hand: number[]): number {
  const isHonour = value < 8;
  const distanceFromFive = Math.abs(numberOf(value) - 5);
  const positionBonus = isHonour ? 0 : 4 - distanceFromFive;
  const maxDistance = isHonour ? 0 : 2;
  const nearTiles = hand.filter((other) => Math.abs(other - value) <= maxDistance).length;
  // Keeping the longest suit may lead to a hand of a single one.
  const suitLength = isHonour ? 0 : hand.filter((other) => suitOf(other) === suitOf(value)).length;
  return positionBonus + 2 * nearTiles + suitLength;
}

/** The more copies of a tile have been seen, the less likely it is that others wait for it. */
function dangerOf(value: number, seenCounts: Uint8Array): number {
  const seenCount = seenCounts[value]!;
  if (seenCount >= 3) return 0;
  return seenCount === 2 ? 0.4 : 0.9;
}
