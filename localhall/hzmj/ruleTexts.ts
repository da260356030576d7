/*
 * Holds the rule pages of the two games, keyed by `rule_` and the game id. Both pages share the
 * entries on winning, payment and birds as well as the examples in `demo`, to which the first page
 * adds the win with four red dragons. The texts repeat numbers from the code, such as the four
 * birds in `rulesFor`, so a changed rule needs a changed text.
 */
import type { RuleFile } from '../../src/hall/school/rules/ruleFile.ts';
import { example, luckyWins, payers, quads, text, triplets, withWild } from '../mahjong/ruleEntries.ts';

/**
 * In `RedHand.onWin`, a hit is added to the multiplier and doesn't double it: a win of 4 with two
 * hits becomes 6.
 */
const birds = text(
  '抓鸟',
  '胡牌后翻鸟牌：新手场翻一张，必中；中级场翻四张，1、5、9 和红中为中鸟。每中一鸟，另外多赢一倍底分，不再翻倍。',
);
const win = text(
  '胡牌',
  '凑成四组顺子或刻子加一对将牌，或七个对子即可胡牌，自摸和点炮都可以。可以碰和杠，不能吃。每有一副杠，多赢一倍底分。',
);

/** Only in the game without flowers, because the other one allows no more than one red dragon in a won hand. */
const allDragons = withWild(
  example('四红中 8倍', 8, '四张红中都在手里，代替了 1 筒和一副刻子。', '123456789万 1筒 中中中中'),
  '中',
);

const demo = {
  info: [
    withWild(
      example('平胡 1倍', 1, '四组顺子或刻子，加一对将牌。红中代替了 9 万。', '12345678万 中 55条 12筒 3筒'),
      '中',
    ),
    triplets,
    example('清一色 4倍', 4, '整副牌只有一门花色。', '12345678999万', '222万'),
    example('七对 4倍', 4, '七个对子，没有碰和杠。', '1133条 5577条 2244万 99筒'),
    quads(),
  ],
};

export const ruleTexts: Record<string, RuleFile> = {
  rule_4127: {
    name: '红中麻将',
    rule: {
      info: [
        text('牌数', '共一百一十二张：条、万、筒各三十六张，红中四张。'),
        text('红中', '胡牌时红中可以代替任何牌。打出的红中别人不能要；自己每打出一张，胡牌时赢分翻倍。'),
        win,
        payers,
        luckyWins,
        birds,
      ],
    },
    demo: { info: [...demo.info, allDragons] },
  },
  rule_4142: {
    name: '疯狂红中',
    rule: {
      info: [
        text('牌数', '共一百二十张：条、万、筒各三十六张，红中四张，花牌八张。'),
        text('补花', '轮到自己时点一下花牌，手里的花牌一次补完，补几张摸几张。'),
        text('胡数', '每补一张花牌，或打出一张红中，加一胡。胡牌时的赢分乘以胡数。'),
        text('红中', '胡牌时红中可以代替任何牌，但手里最多保留一张。'),
        win,
        payers,
        luckyWins,
        birds,
      ],
    },
    demo,
  },
};
