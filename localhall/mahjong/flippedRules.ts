/*
 * Holds the Chinese rule texts and sample winning hands for two games, keyed by `rule_` and the
 * game id. Entries that both games show are built once, above the table, and shared, so an edit to
 * one of them changes both games.
 */
import type { RuleFile } from '../../src/hall/school/rules/ruleFile.ts';
import { example, text } from './ruleEntries.ts';

const tiles = text('牌数', '共一百三十六张：条、万、筒各三十六张，风牌十六张，箭牌十二张。');
/**
 * The name is a parameter because rule_4132 calls the wild tile 混牌 and rule_4135 calls it 财神.
 */
const wild = (name: string) => text(name, `发牌后翻开一张，同类的下一张就是${name}，可以代替任何牌。`);

/**
 * The kong 3333万 counts as one set, so 222万, 888万, 555条 and 3333万 are the four sets, and 44条 is
 * the pair.
 */
const triplets = example('对对胡 2倍', 2, '四组刻子或杠，加一对将牌。', '222888万 44条', '555条', '3333万');
const suit = example('清一色 4倍', 4, '整副牌只有一门花色。', '12345678999万', '222万');

/** The tables where the tile that is turned up makes another one wild. */
export const flippedRules: Record<string, RuleFile> = {
  rule_4132: {
    name: '大同拐三角',
    rule: {
      info: [
        tiles,
        wild('混牌'),
        text('胡牌', '凑成四组顺子或刻子加一对将牌，或七个对子即可胡牌。可以吃、碰和杠，自摸和点炮都可以胡。'),
        text('杠牌', '胡牌时每有一副杠，多赢一倍底分。'),
      ],
    },
    demo: {
      info: [
        triplets,
        suit,
        example('一条龙 4倍', 4, '一门花色从一到九，再加一组和一对。', '123456789万 567条 55筒'),
        example('七小对 4倍', 4, '七个对子，没有吃碰杠。', '1133条 5577条 2244万 99筒'),
      ],
    },
  },
  rule_4135: {
    name: '杭州麻将',
    rule: {
      info: [
        tiles,
        wild('财神'),
        text('胡牌', '只能自摸胡牌。可以吃、碰和杠。'),
        text(
          '飘财',
          '打出财神就是飘财：其他玩家从此只能打刚摸到的牌，直到飘财的玩家再打出一张普通牌。飘财后胡牌，赢分翻倍。',
        ),
      ],
    },
    demo: { info: [triplets, suit, example('七对 4倍', 4, '七个对子，没有吃碰杠。', '1133条 5577条 2244万 99筒')] },
  },
};
