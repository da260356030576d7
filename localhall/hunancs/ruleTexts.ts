/*
 * Holds the rule pages of two Changsha games as plain data, one without wild tiles and one with
 * them. Both pages share the general entries and the examples of valuable hands, so an edit to
 * either list changes both.
 */
import type { RuleFile } from '../../src/hall/school/rules/ruleFile.ts';
import { example, text } from '../mahjong/ruleEntries.ts';

const info = [
  text('牌数', '共一百零八张：条、万、筒各三十六张，没有风牌、箭牌和花牌。四人对局，庄家十四张，其余各十三张。'),
  text('加漂', '发牌前每人可以选择漂一到漂三，输赢时双方漂分相加。'),
  text('起手胡', '第一张牌打出以前，有大四喜、六六顺、板板胡或缺一色的玩家可以亮牌胡分，然后继续打牌。'),
  text('补与开杠', '杠牌后可以补一张牌。如果杠后已经听牌，也可以开杠：当众翻开两张牌，能胡就胡，别人也可以吃碰胡。'),
  text('开杠以后', '开杠以后手牌锁定，只能打出摸到的牌。'),
  text('海底', '最后一张牌依次询问各家是否要摸。摸到不能胡，就打给大家胡。'),
  text('扎鸟', '胡牌后翻两张牌为鸟，从胡牌的玩家数起，一五九中自己。每中一只鸟，分数翻倍。'),
];

const great = [
  example('碰碰胡 6分', 6, '四组刻子或杠，加一对将牌。', '222888万 44条', '555条', '3333万'),
  example('清一色 6分', 6, '整副牌只有一门花色。', '12345678999万', '222万'),
  example('将将胡 6分', 6, '所有的牌都是二、五、八。', '22558万 22588条 2558筒'),
  example('七对 6分', 6, '七个对子，没有碰和杠。', '1133条 5577条 2244万 99万'),
];

const changsha: RuleFile = {
  name: '长沙麻将',
  rule: { info: [...info, text('小胡', '小胡必须以二、五、八作将，只有听一张牌时才能胡别人打出的牌。')] },
  demo: {
    info: [example('小胡 1分', 1, '四组顺子或刻子，加一对二、五、八。', '123条 456条 345万 678万 55条'), ...great],
  },
};

/**
 * Here any pair completes a plain win, such as 99条, while the other game needs a pair of 2s, 5s or
 * 8s.
 */
const changshaWild: RuleFile = {
  name: '长沙赖子',
  rule: {
    info: [...info, text('赖子', '发牌后翻开一张牌，与它相同的牌都是赖子，可以代替任何牌。小胡可以用任何对子作将。')],
  },
  demo: { info: [example('小胡 1分', 1, '四组顺子或刻子，加任意一对。', '123条 456条 345万 678万 99条'), ...great] },
};

/**
 * The numbers in these keys match those under which `games` registers the two desks.
 */
export const ruleTexts: Record<string, RuleFile> = { rule_4136: changsha, rule_4149: changshaWild };
