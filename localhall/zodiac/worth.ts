import { type Kind, kindsOf, type WonHand } from '../../src/table/rules/kinds.ts';
import { isSign } from '../../src/variants/zodiac/codes.ts';

/** The winning patterns that count in the zodiac games. */
const COUNTED_KINDS: Record<string, Kind | undefined> = {
  清一色: { name: '清一色', times: 8 },
  豪华七对: { name: '七对', times: 4 },
  七对: { name: '七对', times: 4 },
  对对胡: { name: '对对胡', times: 2 },
};
const SIGNS: Kind = { name: '肖一色', times: 8 };

/** Returns the patterns of a won hand. A single suit only counts in games with several suits. */
export function zodiacKinds(won: WonHand, hasSuits: boolean, hasFlowers: boolean): Kind[] {
  const { hand, melds, wild = [], selfDrawn } = won;
  const allValues = [...hand, ...melds.flatMap(({ values }) => values)];
  const isAllSigns = allValues.every((value) => isSign(value) || wild.includes(value));
  const kinds: Kind[] = [];
  for (const { name } of kindsOf({ hand, melds, wild })) {
    const isSingleSuit = name === '清一色';
    const countedKind = COUNTED_KINDS[name];
    if (isSingleSuit && isAllSigns) kinds.push(SIGNS);
    else if (countedKind && (hasSuits || !isSingleSuit)) kinds.push(countedKind);
  }

  if (!kinds.length) kinds.push({ name: '平胡', times: 1 });
  if (selfDrawn) kinds.push({ name: '自摸', times: 2 });
  if (!hasFlowers) kinds.push({ name: '无花果', times: 2 });

  return kinds;
}
