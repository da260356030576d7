import { type Kind, kindsOf, type WonHand } from '../../src/table/rules/kinds.ts';
import { isSign } from '../../src/variants/zodiac/codes.ts';

const SINGLE_SUIT: Kind = { name: '清一色', times: 8 };
const ALL_SIGNS: Kind = { name: '肖一色', times: 8 };
/** The other winning patterns that count in the zodiac games. */
const COUNTED_KINDS: Record<string, Kind | undefined> = {
  豪华七对: { name: '七对', times: 4 },
  七对: { name: '七对', times: 4 },
  对对胡: { name: '对对胡', times: 2 },
  天胡: { name: '天胡', times: 16 },
  地胡: { name: '地胡', times: 16 },
};

/** Returns the patterns of a won hand that count in the zodiac games, and then the ways of winning. */
export function zodiacKinds(won: WonHand, hasSuits: boolean, hasFlowers: boolean): Kind[] {
  const { hand, melds, wild = [], first, selfDrawn, afterKong, robbedKong, isKongDiscard, lastTile } = won;
  const allValues = [...hand, ...melds.flatMap(({ values }) => values)];
  const isAllSigns = allValues.every((value) => isSign(value) || wild.includes(value));
  const kinds: Kind[] = [];
  for (const { name } of kindsOf({ hand, melds, wild, first })) {
    const countedKind = name === SINGLE_SUIT.name ? singleSuitKind(isAllSigns, hasSuits) : COUNTED_KINDS[name];
    if (countedKind) kinds.push(countedKind);
  }

  if (!kinds.length) kinds.push({ name: '平胡', times: 1 });
  if (selfDrawn) kinds.push({ name: '自摸', times: 2 });
  if (afterKong) kinds.push({ name: '杠上开花', times: 2 });
  if (isKongDiscard) kinds.push({ name: '杠上炮', times: 2 });
  if (robbedKong) kinds.push({ name: '抢杠胡', times: 2 });
  if (lastTile) kinds.push({ name: '海底捞月', times: 2 });
  if (!hasFlowers) kinds.push({ name: '无花果', times: 2 });

  return kinds;
}

/** Returns the pattern of a hand in a single suit. In games without several suits, it only counts for zodiac signs. */
function singleSuitKind(isAllSigns: boolean, hasSuits: boolean): Kind | null {
  if (isAllSigns) return ALL_SIGNS;
  return hasSuits ? SINGLE_SUIT : null;
}

/**
 * Returns what multiplies a win besides its patterns, with the factor in each name, such as "星宿×12". Otherwise, the
 * list of payments and the settlement wouldn't explain the multiplier. Factors of 1 are left out.
 */
export const namedFactors = (factors: Record<string, number>): Kind[] =>
  Object.entries(factors)
    .filter(([, times]) => times > 1)
    .map(([name, times]) => ({ name: `${name}×${times}`, times }));
