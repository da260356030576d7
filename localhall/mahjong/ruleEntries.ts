import type { RuleEntry } from '../../src/hall/rules/ruleFile.ts';

/** Value of the first tile of each suit: 条, 万, 筒 and the winds. */
const SUITS: Record<string, number> = { t: 10, w: 21, s: 32, z: 1 };

/** "123t55w" as tile values. */
const tiles = (text: string) =>
  [...text.matchAll(/(\d+)([twsz])/g)].flatMap(([, digits = '', suit = '']) =>
    [...digits].map((digit) => SUITS[suit]! + Number(digit) - 1),
  );

/** The last tile of the hand is the one it is won with. */
export function example(title: string, fanNum: number, des: string, hand: string, ...melds: string[]): RuleEntry {
  const values = tiles(hand);
  const lpaiVal = values.pop();
  const cpqArr = melds.map((meld) => ({ cpg_paiArr: tiles(meld).map((paiVal) => ({ paiVal, paiFlag: 0 })) }));
  const handFlag = values.map(() => 0).join(',');
  return { title, fanNum, type: '1', des, handarr: values.join(','), handFlag, cpqArr, lpaiVal, lpaiFlag: 0 };
}

export const text = (title: string, des: string): RuleEntry => ({ title, type: '0', des });
