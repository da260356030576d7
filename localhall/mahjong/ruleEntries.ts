import type { RuleEntry } from '../../src/hall/school/rules/ruleFile.ts';
import { WILD_FLAG } from '../../src/table/board/Board.ts';
import { tileValues } from '../../src/table/board/notation.ts';

/** An example in the rules of a game. The last tile in `hand` is the winning one. */
export function example(title: string, fanNum: number, des: string, hand: string, ...melds: string[]): RuleEntry {
  const values = tileValues(hand);
  const lpaiVal = values.pop();
  const cpqArr = melds.map((meld) => ({ cpg_paiArr: tileValues(meld).map((paiVal) => ({ paiVal, paiFlag: 0 })) }));
  const handFlag = values.map(() => 0).join(',');
  return { title, fanNum, type: '1', des, handarr: values.join(','), handFlag, cpqArr, lpaiVal, lpaiFlag: 0 };
}

/** Marks all tiles of this kind in an example hand as wild. */
export function withWild(entry: RuleEntry, wildTile: string): RuleEntry {
  const [wildValue] = tileValues(wildTile);
  const flagOf = (value: unknown) => (Number(value) === wildValue ? WILD_FLAG : 0);
  const { handarr = '', lpaiVal } = entry;
  return { ...entry, handFlag: handarr.split(',').map(flagOf).join(','), lpaiFlag: flagOf(lpaiVal) };
}

/** What hands are worth in most games. */
export const plain = example('平胡 1倍', 1, '四组顺子或刻子，加一对将牌。', '123条 456条 345万 678万 55条');
export const triplets = example('对对胡 2倍', 2, '四组刻子或杠，加一对将牌。', '222888万 44条', '555条', '333万');
export const mixedSuit = example('混一色 2倍', 2, '只有一门花色和风牌、箭牌。', '123345789万 东东 中中中');
export const suit = example('清一色 4倍', 4, '整副牌只有一门花色。', '11145678999万', '222万');
export const pairs = example('七对 4倍', 4, '七个对子，没有吃碰杠。', '1133条 5577条 2244万 99筒');
export const quads = (name = '豪华七对') =>
  example(`${name} 8倍`, 8, '七对里有四张相同的牌。', '2222万 446688条 5599万');

export const text = (title: string, des: string): RuleEntry => ({ title, type: '0', des });

/** Who pays for a win in most games. */
export const payers = text(
  '输赢',
  '自摸时其余三家各付底分乘以倍数，点炮时只由放炮的玩家付；金币不够的，有多少付多少。几家都能胡同一张牌时，由最先轮到的一家胡。牌墙摸完无人胡牌为流局，不计输赢。',
);
/** The ways of winning that multiply a win in most games. */
export const luckyWins = text('加倍', '天胡和地胡十六倍；杠上开花、抢杠胡和海底捞月各二倍。所有倍数相乘。');

/** How kongs are paid for in blood battles. */
export const bloodKongs = text(
  '碰与杠',
  '别人打出的牌可以碰和明杠，不能吃。杠牌当场结算，称为“刮风下雨”：暗杠每家付二倍底分，补杠每家付一倍，明杠由放杠者付二倍。',
);
/** Who gets the payment for a kong if somebody wins on the tile discarded after it. */
export const passedKongs = text('呼叫转移', '杠牌后打出的牌被别人胡，杠牌所得也归胡牌的玩家。');
/** What players whose hand isn't ready pay at the end of a blood battle. */
export const readyCheck = text('查叫', '牌墙摸完时，没有听牌的玩家按最大番数赔给听牌的玩家，并退回杠牌所得。');
/** What happens to players who run out of coins during a blood battle. */
export const outOfCoins = text(
  '金币输光',
  '金币输光的玩家有多少付多少。其他玩家会等一会儿：补足金币就接着打，否则退出本局，不再输赢。',
);
/** The other payments and multipliers of blood battles in which each player gives up a suit. */
export const suitBattle = [
  text('查花猪', '牌墙摸完时手里还有缺门花色的玩家为花猪，按封顶番数赔给仍在牌局中的其余玩家。'),
  text('根', '胡牌时每有四张相同的牌，包括杠，倍数再翻一番。'),
  text('加倍', '杠上开花、杠上炮（胡别人杠后打出的牌）、抢杠胡和海底捞月各二倍。所有倍数相乘。'),
];
/** Who pays for a win in blood battles, what a self-drawn win adds, and the most that a win can pay. */
export const bloodCap =
  '自摸由仍在牌局中的其余玩家付，倍数翻一番；点炮由放炮的玩家付，几家可以同时胡。赢分最多三十二倍。';
