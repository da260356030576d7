import { numberOf } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { type Counts, countsOf, missingPairs } from '../../src/table/rules/blocks.ts';
import type { Kind, WonHand } from '../../src/table/rules/kinds.ts';

/** A winning hand, with everything else that affects its score in two-player mahjong. */
interface DuelWonHand extends WonHand {
  hasDeclared: boolean;
  flowers: number;
  /** The number of treasure tiles (bonus tiles) in the hand. */
  treasures: number;
}

/** The game is played with winds, dragons and the suit of characters (万) only. */
const WINDS = [1, 2, 3, 4];
const DRAGONS = [5, 6, 7];
const HONOURS = [...WINDS, ...DRAGONS];
const CHARACTERS = [21, 22, 23, 24, 25, 26, 27, 28, 29];

const GREAT_FANS = 88;
const ALL_FLOWERS = 8;

/** Returns the patterns of a hand in two-player mahjong, each with its fans. The first one is announced. */
export function fansOf(won: DuelWonHand): Kind[] {
  const { flowers, treasures } = won;
  const greatPatterns = greatPatternsOf(won);

  const kinds: Kind[] = greatPatterns.map((name) => ({ name, times: GREAT_FANS }));
  if (flowers === ALL_FLOWERS) kinds.push({ name: '八仙过海', times: GREAT_FANS });
  // Ordinary patterns don't count if the tiles form a great one.
  if (!greatPatterns.length) kinds.push(...ordinaryPatternsOf(won));

  if (won.selfDrawn && won.afterKong) kinds.push({ name: '杠上开花', times: 4 });
  if (won.lastTile) kinds.push({ name: '海底捞月', times: 4 });
  // Most hands have this pattern, so a special way of winning is listed before it and announced instead. A hand that
  // consists only of honours is a great pattern (字一色), so this hand also has characters.
  if (!greatPatterns.length && hasHonours(countAllTiles(won))) kinds.push({ name: '混一色', times: 2 });
  if (won.hasDeclared) kinds.push({ name: '报听', times: 2 });
  if (won.selfDrawn) kinds.push({ name: '自摸', times: 1 });
  if (treasures > 0) kinds.push({ name: '宝牌', times: 2 * treasures });
  if (flowers > 0 && flowers < ALL_FLOWERS) kinds.push({ name: '花牌', times: flowers });

  return kinds;
}

function greatPatternsOf(won: DuelWonHand): string[] {
  const { melds } = won;
  const counts = countAllTiles(won);
  const hasCharacters = CHARACTERS.some((value) => counts[value]);
  const isConcealedSuit = !hasHonours(counts) && !melds.length;

  const kongs = melds.filter(({ values }) => values.length === 4).length;
  const sumOfNumbers = CHARACTERS.reduce((sum, value) => sum + counts[value]! * numberOf(value), 0);

  const patterns: Record<string, boolean> = {
    大四喜: countTriplets(counts, WINDS) === 4,
    大三元: countTriplets(counts, DRAGONS) === 3,
    九莲宝灯: isConcealedSuit && hasCharacterCounts(counts, [3, 1, 1, 1, 1, 1, 1, 1, 3]),
    四杠子: kongs === 4,
    连七对: isConcealedSuit && hasSevenPairsInARow(counts),
    百万石: !hasHonours(counts) && sumOfNumbers >= 100,
    小四喜: countTriplets(counts, WINDS) === 3 && hasPairOf(counts, WINDS),
    小三元: countTriplets(counts, DRAGONS) === 2 && hasPairOf(counts, DRAGONS),
    字一色: !hasCharacters,
    四暗刻: hasOnlyTriplets(won) && countConcealedTriplets(won) === 4,
    一色双龙会: isConcealedSuit && hasCharacterCounts(counts, [2, 2, 2, 0, 2, 0, 2, 2, 2]),
  };
  return Object.keys(patterns).filter((name) => patterns[name]);
}

function ordinaryPatternsOf(won: DuelWonHand): Kind[] {
  const counts = countAllTiles(won);
  const isSevenPairs = !won.melds.length && missingPairs(counts) === 0;

  const kinds: Kind[] = [];
  if (!hasHonours(counts)) kinds.push({ name: '清一色', times: 16 });
  if (isSevenPairs) kinds.push({ name: '七对', times: 16 });
  if (hasOnlyTriplets(won)) kinds.push({ name: '碰碰胡', times: 6 });
  return kinds;
}

const countAllTiles = ({ hand, melds }: DuelWonHand): Counts =>
  countsOf([...hand, ...melds.flatMap(({ values }) => values)]);

const hasHonours = (counts: Counts): boolean => HONOURS.some((value) => counts[value]);

/** Counts the triplets and kongs of these values. */
const countTriplets = (counts: Counts, values: readonly number[]): number =>
  values.filter((value) => counts[value]! >= 3).length;

const hasPairOf = (counts: Counts, values: readonly number[]): boolean => values.some((value) => counts[value] === 2);

/** Whether the hand has at least this many characters of each number from 1 to 9. */
const hasCharacterCounts = (counts: Counts, minCounts: readonly number[]): boolean =>
  CHARACTERS.every((value, index) => counts[value]! >= minCounts[index]!);

/** Whether the hand has exactly two characters of each of seven consecutive numbers. */
function hasSevenPairsInARow(counts: Counts): boolean {
  const pairs = CHARACTERS.filter((value) => counts[value] === 2);
  return pairs.length === 7 && pairs[6]! - pairs[0]! === 6;
}

/** Whether all sets of the hand are triplets or kongs. */
function hasOnlyTriplets({ hand, melds }: DuelWonHand): boolean {
  const hasClaimedRun = melds.some(({ code }) => code === Opt_Enum_MJ.OPT_CHI);
  const heldCounts = countsOf(hand).filter((count) => count > 0);
  const pairs = heldCounts.filter((count) => count === 2).length;
  return !hasClaimedRun && pairs === 1 && heldCounts.every((count) => count === 2 || count === 3);
}

/** Counts the triplets and kongs for which the player hasn't used another player's tile. */
function countConcealedTriplets({ hand, melds, selfDrawn }: DuelWonHand): number {
  // The last tile is the winning one. If it was a discard, its triplet isn't concealed.
  const claimedValue = selfDrawn ? null : hand.at(-1);
  const triplets = countsOf(hand).filter((count, value) => count >= 3 && value !== claimedValue).length;
  const concealedKongs = melds.filter(({ code }) => code === Opt_Enum_MJ.OPT_AGANG).length;
  return triplets + concealedKongs;
}
