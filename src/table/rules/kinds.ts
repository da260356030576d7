import { suitOf } from '../board/Board.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { type Counts, countsOf, DRAGONS, missingPairs, missingWithRuns } from './blocks.ts';

/** A hand that has won, including the last tile. */
export interface WonHand {
  hand: readonly number[];
  /** Values of the wild tiles, which can stand for any other tile. */
  wild?: readonly number[];
  melds: readonly { code: number; values: readonly number[] }[];
  selfDrawn?: boolean;
  /** Whether the last tile was drawn as the replacement after a kong. */
  afterKong?: boolean;
  /** Whether the last tile was taken from a player who was about to make a kong with it. */
  robbedKong?: boolean;
  /** Whether the last tile was discarded by a player who had drawn the replacement after a kong. Counts in few games. */
  isKongDiscard?: boolean;
  lastTile?: boolean;
  /** Set if the hand was won at the very beginning: by the banker, or by another player. */
  first?: 'banker' | 'other';
  /** Whether the tiles 1 to 9 of one suit count as a pattern of their own. */
  countsDragon?: boolean;
}

/** What `suitOf` returns for tiles without a suit, such as winds and dragons. */
const HONOURS = 0;

/** A pattern of a won hand, or a way of winning, with its multiplier. */
export interface Kind {
  name: string;
  times: number;
}

/**
 * If the hand contains the tiles 1 to 9 of a suit, and its other tiles form sets and a pair, returns the value of the
 * first tile in this suit. Otherwise, returns 0. Runs among the melds count as well.
 */
export function dragonSuit(
  hand: readonly number[],
  wild: readonly number[] = [],
  melds: WonHand['melds'] = [],
): number {
  const plainTiles = hand.filter((value) => !wild.includes(value));
  const counts = countsOf(plainTiles);
  const jokers = hand.length - plainTiles.length;
  const sets = Math.floor(hand.length / 3);
  const claimedRuns = melds.filter(({ code }) => code === Opt_Enum_MJ.OPT_CHI);
  const claimedStarts = claimedRuns.map(({ values }) => Math.min(...values));

  const hasDragon = (runStarts: readonly number[]) => {
    // The runs that weren't claimed take the place of sets in the hand.
    const heldStarts = runStarts.filter((start) => !claimedStarts.includes(start));
    return missingWithRuns(counts, sets, heldStarts, { wild: jokers }) === 0;
  };

  return DRAGONS.find(hasDragon)?.[0] ?? 0;
}

/** Returns the patterns of a won hand, the most valuable first, and then the ways of winning. */
export function kindsOf(wonHand: WonHand): Kind[] {
  const patterns = patternsOf(wonHand);
  if (!patterns.length) patterns.push({ name: '平胡', times: 1 });

  const waysOfWinning = [
    wonHand.selfDrawn && { name: '自摸', times: 1 },
    wonHand.afterKong && { name: '杠上开花', times: 2 },
    wonHand.robbedKong && { name: '抢杠胡', times: 2 },
    wonHand.lastTile && { name: '海底捞月', times: 2 },
  ];

  return [...patterns, ...waysOfWinning.filter((kind) => !!kind)];
}

/** Returns the patterns of a won hand, the most valuable first. */
function patternsOf(wonHand: WonHand): Kind[] {
  const { hand, melds, wild = [], first, countsDragon } = wonHand;
  const plainTiles = hand.filter((value) => !wild.includes(value));
  const jokers = hand.length - plainTiles.length;
  const counts = countsOf(plainTiles);

  // Seven pairs may also form four sets and a pair, even with a dragon, but that is never worth more.
  const isSevenPairs = !melds.length && missingPairs(counts, jokers) === 0;
  const hasQuad = isSevenPairs && canFormQuad(counts, jokers);

  const hasDragon = countsDragon && !isSevenPairs && dragonSuit(hand, wild, melds) > 0;
  const hasOnlyTriplets = !isSevenPairs && isAllTriplets(counts, wonHand);

  const meldedTiles = melds.flatMap(({ values }) => values);
  const suits = new Set([...plainTiles, ...meldedTiles].map(suitOf));
  const isOneSuit = suits.size === 1;
  const isOneSuitWithHonours = suits.size === 2 && suits.has(HONOURS);

  const patterns = [
    first === 'banker' && { name: '天胡', times: 16 },
    first === 'other' && { name: '地胡', times: 16 },
    hasQuad && { name: '豪华七对', times: 8 },
    isSevenPairs && !hasQuad && { name: '七对', times: 4 },
    hasDragon && { name: '一条龙', times: 4 },
    hasOnlyTriplets && { name: '对对胡', times: 2 },
    isOneSuit && { name: '清一色', times: 4 },
    isOneSuitWithHonours && { name: '混一色', times: 2 },
  ];

  return patterns.filter((kind) => !!kind).sort((a, b) => b.times - a.times);
}

/**
 * Whether seven pairs contain four equal tiles. `counts` leaves out the `jokers` wild tiles, which first complete the
 * single tiles. Two that are left over equal any other pair.
 */
function canFormQuad(counts: Counts, jokers: number): boolean {
  const singleTiles = counts.filter((count) => count % 2 === 1).length;
  return counts.some((count) => count >= 3) || jokers - singleTiles >= 2;
}

/**
 * Whether a won hand consists of triplets and one pair. `counts` leaves out the wild tiles, which can complete any of
 * them.
 */
function isAllTriplets(counts: Counts, { hand, melds }: WonHand): boolean {
  const hasChow = melds.some(({ code }) => code === Opt_Enum_MJ.OPT_CHI);
  const groupCount = Math.ceil(hand.length / 3);
  const heldCounts = counts.filter((count) => count > 0);
  return !hasChow && heldCounts.length <= groupCount && heldCounts.every((count) => count <= 3);
}

/**
 * Returns the multiplier for the base score. Each kong among the melds adds 1 to the product of the patterns'
 * multipliers.
 */
export function multiplierOf(kinds: readonly Kind[], melds: WonHand['melds']): number {
  const kongs = melds.filter(({ values }) => values.length === 4).length;
  return kinds.reduce((product, { times }) => product * times, 1) + kongs;
}
