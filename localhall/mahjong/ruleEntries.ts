import type { RuleEntry } from '../../src/hall/school/rules/ruleFile.ts';
import { tileValues } from '../../src/table/board/notation.ts';

/** An example in the rules of a game. The last tile in `hand` is the winning one. */
export function example(title: string, fanNum: number, des: string, hand: string, ...melds: string[]): RuleEntry {
  const values = tileValues(hand);
  const lpaiVal = values.pop();
  const cpqArr = melds.map((meld) => ({ cpg_paiArr: tileValues(meld).map((paiVal) => ({ paiVal, paiFlag: 0 })) }));
  const handFlag = values.map(() => 0).join(',');
  return { title, fanNum, type: '1', des, handarr: values.join(','), handFlag, cpqArr, lpaiVal, lpaiFlag: 0 };
}

export const text = (title: string, des: string): RuleEntry => ({ title, type: '0', des });

/** The ways of winning that multiply a win in most games. */
export const luckyWins = text('加倍', '天胡和地胡十六倍；杠上开花、抢杠胡和海底捞月各二倍。');
/** The same for blood battles. */
export const luckyBloodWins = text('加倍', '杠上开花、抢杠胡和海底捞月各二倍。');
