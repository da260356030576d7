/*
 * Holds the rule texts and example hands that players can read about games 4118 and 4120. Both
 * share the same entries, and 4120 adds one about playing on after a win.
 */
import type { RuleFile } from '../../src/hall/school/rules/ruleFile.ts';
import { example, text } from '../mahjong/ruleEntries.ts';

const rules = [
  text('牌数', '共一百三十六张：条、万、筒各三十六张，风牌十六张，箭牌十二张。最后十张不摸。'),
  text(
    '皮子和赖子',
    '发牌后翻开一张作皮子，它的下一张是赖子，可以代替任何牌。红中总是皮子；翻到红中时，白板也是皮子，发财是赖子。',
  ),
  text('补牌', '轮到自己时，可以把皮子或赖子放在一边，再摸一张：皮子加一番，赖子加两番。'),
  text('开口', '吃、碰或明杠以后才算开口。没有开口只能自摸，不能点炮胡。'),
  text('番数', '每一番赢分翻倍，最多十六倍。清一色和碰碰胡是金顶，三十二倍。'),
  text('推金', '满六番的玩家开始推金。给他点炮，或给清一色点炮，要一个人付三家的分。'),
  text('海捞', '牌墙快摸完时，每人再摸一张，只能胡牌或者过。'),
];

/**
 * The first hand also consists of triplets, but top patterns don't add up, so it stays at 32.
 */
const demo: RuleFile['demo'] = {
  info: [
    example('清一色 金顶', 32, '整副牌只有一门花色。', '222555777万 88万', '111万'),
    example('碰碰胡 金顶', 32, '四组刻子或杠，加一对将牌。', '222888万 44条', '555条', '3333万'),
  ],
};

export const ruleTexts: Record<string, RuleFile> = {
  rule_4118: { name: '开口翻', rule: { info: rules }, demo },
  rule_4120: {
    name: '疯狂开口翻',
    rule: { info: [...rules, text('血战', '新手场里一家胡牌后牌局继续，直到三家胡牌或牌墙摸完。')] },
    demo,
  },
};
