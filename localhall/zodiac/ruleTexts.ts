/*
 * Assembles the rule pages of three games, each with prose sections under rule and sample hands
 * under demo. Sections that hold for all three sit in COMMON, while the rest are added where a
 * game has the feature. Two of the games come from one function and differ in name and extra
 * sections. The prose and its numbers are typed by hand, so a change to the deck, the cap or a
 * multiplier in the game settings has to be repeated here.
 */
import type { RuleEntry, RuleFile } from '../../src/hall/school/rules/ruleFile.ts';
import { type WinKinds, winKindIds } from '../../src/table/flow/winKinds.ts';
import { animalKinds, dbxlKinds } from '../../src/variants/zodiac/kinds.ts';
import { bloodKongs, example, outOfCoins, readyCheck, text } from '../mahjong/ruleEntries.ts';

/**
 * The multipliers quoted here have to agree with zodiacKinds, which gives 天胡 and 地胡 16 and the
 * kong and last-tile wins 2 each.
 */
const COMMON = [
  text('血流', '胡牌后牌局继续，可以一胡再胡，直到牌墙摸完。'),
  bloodKongs,
  text('花牌与宝牌', '手里的花牌和宝牌必须先打出，再补一张。每打出一张宝牌，本局胡牌的倍数翻倍，最多翻两次。'),
  text('加倍', '天胡和地胡十六倍；杠上开花、杠上炮（胡别人杠后打出的牌）、抢杠胡和海底捞月各二倍。所有倍数相乘。'),
  text('明牌', '牌墙剩三十张以后，听牌的玩家打牌时自动明牌，之后只打摸到的牌。'),
  text('决胜时刻', '有人胡过牌且牌墙剩二十张时开始：胡过牌的玩家一次摸三张并全部翻开，谁等这张牌就归谁。'),
  readyCheck,
  outOfCoins,
  text('金钟罩', '商城里的道具，在金币场有效。输金币时自动用掉一个，输掉的金币变为赢得同样多的金币。'),
];
const ANGER = text(
  '怒气',
  '每次付出金币增加怒气。怒气满五十后胡牌可以爆发：翻开一张卡，倍数乘以二、三或五，可以超过封顶。',
);
/**
 * The rate applies to every lit star, not just to those above the threshold: two stars give 2×2 =
 * 4, four give 4×4 = 16.
 */
const STARS = text(
  '点亮星宿',
  '碰、杠或胡带图案的牌点亮一颗星，之后每次胡牌的倍数都乘以星的倍数：三颗以内每颗二倍，四颗起每颗四倍，七颗起每颗六倍，十颗起每颗八倍。例如四颗星是十六倍。',
);
/**
 * Used for 4123 alone, the one game whose settings have hasFate on.
 */
const FATE = text('天命', '牌墙剩六张或更少时，下一位玩家从盖住的牌里挑选一张。');

/** A rules entry for a kind of hand, with the number that recommendations use for it. */
const kindEntry = (
  kinds: WinKinds,
  name: string,
  times: number,
  des: string,
  hand: string,
  ...melds: string[]
): RuleEntry => ({
  ...example(`${name} ${times}倍`, times, des, hand, ...melds),
  pxid: winKindIds([name], kinds)[0],
});

/**
 * The 120 tiles are 27 suited values times 4, which makes 108, plus 12 bonus tiles.
 */
const treasures: RuleFile = {
  name: '多宝血流',
  rule: {
    info: [
      text('牌数', '共一百二十张：条、万、筒各三十六张，八张花牌，四张宝牌。所有倍数相乘，封顶三十二倍。'),
      ...COMMON,
      ANGER,
      FATE,
    ],
  },
  demo: {
    info: [
      kindEntry(dbxlKinds, '清一色', 8, '整副牌只有一门花色。', '12345678999万', '222万'),
      kindEntry(dbxlKinds, '七对', 4, '七个对子，没有碰和杠。', '1133条 5577条 2244万 99万'),
      kindEntry(dbxlKinds, '对对胡', 2, '四组刻子或杠，加一对将牌。', '222888万 44条', '555条', '333万'),
      kindEntry(dbxlKinds, '自摸', 2, '自己摸到胡的牌。', '123条 456条 345万 678万 55条'),
      kindEntry(dbxlKinds, '无花果', 2, '本局没有打出过花牌。', '123条 456条 345万 678万 55条'),
      kindEntry(dbxlKinds, '平胡', 1, '四组顺子或刻子，加一对将牌。', '123条 456条 345万 678万 55条'),
    ],
  },
};

/**
 * The 99 tiles are 9 dots and 12 signs times 4, which makes 84, plus 3 wild and 12 bonus tiles.
 */
const signs = (name: string, rules: RuleEntry[]): RuleFile => ({
  name,
  rule: {
    info: [
      text(
        '牌数',
        '共九十九张：筒子三十六张，十二种图案各四张，福禄寿三张万能牌，八张花牌，四张宝牌。所有倍数相乘，封顶六十四倍。',
      ),
      STARS,
      ...COMMON,
      ...rules,
    ],
  },
  demo: {
    info: [
      kindEntry(animalKinds, '肖一色', 8, '整副牌都是图案。', '鼠鼠鼠牛牛牛虎虎', '兔兔兔', '龙龙龙'),
      kindEntry(animalKinds, '七对', 4, '七个对子，没有碰和杠。', '1133筒 鼠鼠牛牛虎虎兔兔龙龙'),
      kindEntry(animalKinds, '对对胡', 2, '四组刻子或杠，加一对将牌。', '222888筒 鼠鼠', '牛牛牛', '虎虎虎'),
      kindEntry(animalKinds, '自摸', 2, '自己摸到胡的牌。', '123筒 456筒 鼠鼠鼠牛牛牛虎虎'),
      kindEntry(animalKinds, '无花果', 2, '本局没有打出过花牌。', '123筒 456筒 鼠鼠鼠牛牛牛虎虎'),
      kindEntry(animalKinds, '平胡', 1, '四组顺子或刻子，加一对将牌。', '123筒 456筒 鼠鼠鼠牛牛牛虎虎'),
    ],
  },
});

/**
 * The number in each key is the game id. 4150 gets no anger section because its settings turn
 * hasAnger off.
 */
export const ruleTexts: Record<string, RuleFile> = {
  rule_4123: treasures,
  rule_4146: signs('十二生肖', [ANGER]),
  rule_4150: signs('十二星座', []),
};
