import type { RuleFile } from '../../src/hall/school/rules/ruleFile.ts';
import { ruleTexts as battleRooms } from '../battleroom/ruleTexts.ts';
import { cardRules } from '../cards/ruleTexts.ts';
import { chess } from '../chess/ruleFile.ts';
import { ruleTexts as duels } from '../duel/ruleTexts.ts';
import { guiyang } from '../gyzj/ruleFile.ts';
import { changsha, changshaWild } from '../hunancs/ruleFile.ts';
import { ruleTexts as redDragons } from '../hzmj/ruleTexts.ts';
import { ruleTexts as shownHands } from '../kawuxing/ruleTexts.ts';
import { ruleTexts as kaikoufan } from '../kkf/ruleTexts.ts';
import { ruleTexts as winningKongs } from '../lymj/ruleTexts.ts';
import { buyTiles } from '../mahjong/BuyTilesRules.ts';
import { flippedRules } from '../mahjong/flippedRules.ts';
import { example, text } from '../mahjong/ruleEntries.ts';
import { marketRules } from '../market/ruleTexts.ts';
import { ruleTexts as declared } from '../shanxi/ruleTexts.ts';
import { ruleTexts as tianjin } from '../tianjin/ruleTexts.ts';
import { zodiacRules } from '../zodiac/ruleTexts.ts';

const bloodBattle: RuleFile = {
  name: '血战到底',
  rule: {
    info: [
      text('牌数', '共一百零八张：条、万、筒各三十六张，没有风牌、箭牌和花牌。四人对局，庄家十四张，其余各十三张。'),
      text('换三张', '开局前每人选出同一花色的三张牌，与其他玩家交换。'),
      text('定缺', '换牌后各选一门花色作为缺门。手里还有缺门的牌时不能胡牌，也必须先打缺门的牌。'),
      text(
        '碰与杠',
        '别人打出的牌可以碰和明杠，不能吃。杠牌当场结算，称为“刮风下雨”：暗杠每家付二倍底分，补杠每家付一倍，直杠由放杠者付二倍。',
      ),
      text('血战', '一家胡牌后牌局继续，胡牌的玩家不再摸牌，直到三家胡牌或牌墙摸完。'),
      text('查叫', '牌墙摸完时，没有听牌的玩家按最大番数赔给听牌的玩家，并退回杠牌所得。'),
      text('查花猪', '牌墙摸完时手里仍有三门花色的玩家为花猪，按封顶番数赔给其余未胡牌的玩家。'),
      text('过手胡', '放弃一次点炮胡以后，到自己下次摸牌前不能再胡同样番数的牌。'),
    ],
  },
  demo: {
    info: [
      example('平胡 1倍', 1, '四组顺子或刻子，加一对将牌。', '123条 456条 345万 678万 55条'),
      example('对对胡 2倍', 2, '四组刻子或杠，加一对将牌。', '222888万 44条', '555条', '3333万'),
      example('清一色 4倍', 4, '整副牌只有一门花色。', '12345678999万', '222万'),
      example('七对 4倍', 4, '七个对子，没有碰和杠。', '1133条 5577条 2244万 99万'),
      example('金钩钓 4倍', 4, '四组都已碰或杠，手里只剩一张牌单钓。', '77筒', '222筒', '555筒', '888条', '333条'),
      example('清对 8倍', 8, '清一色的对对胡。', '11133355599筒', '666筒'),
      example('龙七对 8倍', 8, '七对里有四张相同的牌。', '2222万 446688条 5599万'),
      example('清七对 16倍', 16, '清一色的七对。', '11223355667799筒'),
      example('十八罗汉 64倍', 64, '四组都是杠，单钓一张。', '66条', '1111条', '3333条', '5555万', '9999万'),
    ],
  },
};

/** Rule files of games by their path in "ab_rule". */
export const ruleFiles: Record<string, RuleFile> = {
  rule_4003: chess,
  rule_4041: bloodBattle,
  rule_4133: guiyang,
  rule_4136: changsha,
  rule_4145: buyTiles,
  rule_4149: changshaWild,
  ...cardRules,
  ...flippedRules,
  ...duels,
  ...redDragons,
  ...winningKongs,
  ...kaikoufan,
  ...marketRules,
  ...shownHands,
  ...declared,
  ...tianjin,
  ...zodiacRules,
  ...battleRooms,
};
