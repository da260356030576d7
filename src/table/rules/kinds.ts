import { suitOf } from '../board/Board.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { countsOf, missingPairs, missingTileCount } from './blocks.ts';

/** A hand that has won, including the last tile. */
export interface WonHand {
  hand: readonly number[];
  /** Values of the wild tiles, which replace any other. */
  wild?: readonly number[];
  melds: readonly { code: number; values: readonly number[] }[];
  selfDrawn?: boolean;
  /** Whether the last tile was drawn as the replacement after a kong. */
  afterKong?: boolean;
  /** Whether the last tile was taken from a player who was about to add it to a kong. */
  robbedKong?: boolean;
  lastTile?: boolean;
  /** Set if the hand was won before the first discard: by the banker, or by another player. */
  first?: 'banker' | 'other';
  /** Whether the tiles 1 to 9 of one suit count as a pattern of their own. */
  countsDragon?: boolean;
}

/** A pattern of a won hand, or a way of winning, with its multiplier. */
export interface Kind {
  name: string;
  times: number;
}

/**
 * Returns the first tile of a suit that the hand holds from 1 to 9 if the other tiles form sets and a pair. Returns 0
 * if there is no such suit.
 */
export function dragonSuit(hand: readonly number[], wild: readonly number[] = []): number {
  const plainTiles = hand.filter((value) => !wild.includes(value));
  const hasFullRun = (first: number) => {
    const run = Array.from({ length: 9 }, (_, index) => first + index).filter((value) => plainTiles.includes(value));
    const rest = run.reduce<readonly number[]>((left, value) => left.toSpliced(left.indexOf(value), 1), plainTiles);
    const jokers = hand.length - plainTiles.length - (9 - run.length);
    return jokers >= 0 && missingTileCount(countsOf(rest), Math.floor(hand.length / 3) - 3, jokers) === 0;
  };
  return hand.length < 11 ? 0 : ([10, 21, 32].find(hasFullRun) ?? 0);
}

/** Returns the patterns of a won hand, starting with the most valuable shape. */
export function kindsOf(wonHand: WonHand): Kind[] {
  const { melds, wild = [] } = wonHand;
  const hand = wonHand.hand.filter((value) => !wild.includes(value));
  const jokers = wonHand.hand.length - hand.length;
  const allTiles = [...hand, ...melds.flatMap(({ values }) => values)];
  const counts = countsOf(hand);
  const suits = new Set(allTiles.map(suitOf));
  const isSevenPairs = !melds.length && missingPairs(counts, jokers) === 0 && missingTileCount(counts, 4, jokers) > 0;
  const quadCount = isSevenPairs ? counts.filter((count) => count === 4).length : 0;
  const isAllTriplets =
    !isSevenPairs &&
    !jokers &&
    melds.every(({ code }) => code !== Opt_Enum_MJ.OPT_CHI) &&
    counts.filter((count) => count === 2).length === 1 &&
    counts.every((count) => count !== 1 && count !== 4);
  const kinds: (Kind | false | undefined)[] = [
    wonHand.first === 'banker' && { name: '天胡', times: 16 },
    wonHand.first === 'other' && { name: '地胡', times: 16 },
    quadCount > 0 && { name: '豪华七对', times: 8 },
    isSevenPairs && !quadCount && { name: '七对', times: 4 },
    wonHand.countsDragon && !isSevenPairs && dragonSuit(wonHand.hand, wild) > 0 && { name: '一条龙', times: 4 },
    isAllTriplets && { name: '对对胡', times: 2 },
    suits.size === 1 && { name: '清一色', times: 4 },
    suits.size === 2 && suits.has(0) && { name: '混一色', times: 2 },
  ];
  const shapes = kinds.filter((kind) => !!kind);
  const additions = [
    wonHand.selfDrawn && { name: '自摸', times: 1 },
    wonHand.afterKong && { name: '杠上开花', times: 2 },
    wonHand.robbedKong && { name: '抢杠胡', times: 2 },
    wonHand.lastTile && { name: '海底捞月', times: 2 },
  ].filter((kind) => !!kind);
  return [...(shapes.length ? shapes : [{ name: '平胡', times: 1 }]), ...additions];
}

/**
 * Returns the multiplier for the base score. Each kong among the melds adds 1 to the product of the patterns'
 * multipliers.
 */
export function multiplierOf(kinds: readonly Kind[], melds: WonHand['melds']): number {
  const kongs = melds.filter(({ values }) => values.length === 4).length;
  return kinds.reduce((product, { times }) => product * times, 1) + kongs;
}
