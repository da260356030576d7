import { isPillar } from '../../src/table/board/Board.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { countsOf } from '../../src/table/rules/blocks.ts';
import type { Kind, WonHand } from '../../src/table/rules/kinds.ts';

const { OPT_CHI, OPT_AGANG } = Opt_Enum_MJ;
const WHITE = 7;
const PLAIN = '平胡';
/**
 * This game's names for common patterns. Patterns with an empty name don't count, or `patternsOf` finds them by its own
 * rules.
 */
const NAMES: Record<string, string | undefined> = {
  天胡: '',
  地胡: '',
  豪华七对: '七对',
  对对胡: '',
  抢杠胡: '抢杠',
  海底捞月: '海底捞',
  混一色: '',
  杠牌: '',
  [PLAIN]: '',
};
/** Patterns that are worth the maximum even if the player has no fans (scoring points). */
const TOP_PATTERNS: readonly string[] = ['全求人', '将一色', '风一色', '清一色', '碰碰胡'];
/** Patterns that add one fan (scoring point) each. */
const LUCKY_PATTERNS: readonly string[] = ['杠上开花', '抢杠', '海底捞'];

type Named = readonly Pick<Kind, 'name'>[];

export const hasTopPattern = (kinds: Named): boolean => kinds.some(({ name }) => TOP_PATTERNS.includes(name));
export const luckyFansOf = (kinds: Named): number => kinds.filter(({ name }) => LUCKY_PATTERNS.includes(name)).length;

/** Whether the hand consists of triplets and a pair. Wild tiles can replace any tile. */
function isTriplets(hand: readonly number[], melds: WonHand['melds']): boolean {
  const hasClaimedRun = melds.some(({ code }) => code === OPT_CHI);
  if (hasClaimedRun) return false;

  // Each value in the hand must become a triplet or the pair.
  const counts = countsOf(hand).filter(Boolean);
  const missingGroups = 5 - melds.length;
  return counts.length <= missingGroups && counts.every((count) => count < 4);
}

/** This game's name for a common pattern. Empty if the pattern doesn't count, or has rules of its own here. */
function ownNameOf(name: string, isAllHonours: boolean): string {
  if (isAllHonours && name === '清一色') return '风一色';
  return NAMES[name] ?? name;
}

/** The patterns of a won hand in this game. Those worth the maximum come first. */
export function patternsOf(commonKinds: readonly Kind[], { hand, melds, wild = [], selfDrawn }: WonHand): Kind[] {
  const plainTiles = hand.filter((value) => !wild.includes(value));
  const allTiles = [...plainTiles, ...melds.flatMap(({ values }) => values)];

  const isAllHonours = allTiles.every((value) => value <= WHITE);
  const commonNames = commonKinds.map(({ name }) => ownNameOf(name, isAllHonours));
  const names = commonNames.filter((name) => name !== '');

  // Patterns with rules of their own.
  const isAllClaimed = hand.length === 2 && melds.every(({ code }) => code !== OPT_AGANG);
  // Also counts while the hand is still waiting, because players are shown what they would win on a discard.
  if (isAllClaimed && !selfDrawn) names.push('全求人');
  if (allTiles.every(isPillar)) names.push('将一色');
  if (isTriplets(plainTiles, melds)) names.push('碰碰胡');
  names.sort((a, b) => rankOf(a) - rankOf(b));

  // Lucky patterns and 自摸 say how the hand was won. If it has no others, it is a plain hand.
  const isPlainHand = names.every((name) => LUCKY_PATTERNS.includes(name) || name === '自摸');
  if (isPlainHand) names.unshift(PLAIN);
  return names.map((name) => ({ name, times: 1 }));
}

/** Patterns with a lower number are named first. */
function rankOf(name: string): number {
  const index = TOP_PATTERNS.indexOf(name);
  return index < 0 ? TOP_PATTERNS.length : index;
}
