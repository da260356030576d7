import { type Kind, kindsOf, type WonHand } from '../../src/table/rules/kinds.ts';
import { isSign } from '../../src/variants/zodiac/codes.ts';

/** The kinds of hands that count in these games. */
const COUNTED_KINDS: Record<string, Kind | undefined> = {
  清一色: { name: '清一色', times: 8 },
  豪华七对: { name: '七对', times: 4 },
  七对: { name: '七对', times: 4 },
  对对胡: { name: '对对胡', times: 2 },
};
const SIGNS: Kind = { name: '肖一色', times: 8 };

/** The patterns of a won hand. A single suit only counts in games with several suits. */
export function zodiacKinds(won: WonHand, hasSuits: boolean, hasFlowers: boolean): Kind[] {
  const { hand, melds, wild = [], selfDrawn } = won;
  const tiles = [...hand, ...melds.flatMap(({ values }) => values)].filter((value) => !wild.includes(value));
  const shapes = kindsOf({ hand, melds, wild }).flatMap(({ name }) => {
    if (name !== '清一色') return COUNTED_KINDS[name] ?? [];
    return tiles.every(isSign) ? SIGNS : hasSuits ? COUNTED_KINDS[name]! : [];
  });
  return [
    ...(shapes.length ? shapes : [{ name: '平胡', times: 1 }]),
    ...(selfDrawn ? [{ name: '自摸', times: 2 }] : []),
    ...(hasFlowers ? [] : [{ name: '无花果', times: 2 }]),
  ];
}
