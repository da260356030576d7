/*
 * Holds the rules and the example hands of several mahjong games, by the name of the rule file.
 * `blood` puts together the file for both blood battles, and the other games list their entries
 * directly. Many entries come from `ruleEntries.ts`, so a change there shows up in each game that
 * uses them.
 */
import type { RuleEntry, RuleFile } from '../../src/hall/school/rules/ruleFile.ts';
import { buyTiles } from './BuyTilesRules.ts';
import {
  bloodCap,
  bloodKongs,
  example,
  luckyWins,
  mixedSuit,
  outOfCoins,
  pairs,
  passedKongs,
  payers,
  plain,
  quads,
  readyCheck,
  suit,
  suitBattle,
  text,
  triplets,
} from './ruleEntries.ts';

/**
 * 3 × 36 + 16 + 12 = 136. Blood battles can't use this entry, because they have no winds or
 * dragons and state 108 instead.
 */
const tiles = text('牌数', '共一百三十六张：条、万、筒各三十六张，风牌十六张，箭牌十二张。');
/**
 * Games differ in what they call the wild tile, such as 混牌 or 财神, so the name goes into both the
 * title and the sentence.
 */
const wild = (name: string) =>
  text(name, `发牌后翻开一张，同类的下一张就是${name}，胡牌时可以代替任何牌，打出后别人不能要。`);

/**
 * The rules that all blood battles share. They differ in the exchange, in what happens to winners, and in what friends
 * can choose.
 */
const blood = (
  name: string,
  exchange: string,
  [title, winners]: [string, string],
  ...friendsChoices: RuleEntry[]
): RuleFile => ({
  name,
  rule: {
    info: [
      text('牌数', '共一百零八张：条、万、筒各三十六张，没有风牌、箭牌和花牌。四人对局，庄家十四张，其余各十三张。'),
      text('换三张', exchange),
      text('定缺', '换牌后各选一门花色作为缺门。手里还有缺门的牌时不能胡牌，也必须先打缺门的牌。'),
      bloodKongs,
      passedKongs,
      text(title, winners),
      readyCheck,
      ...suitBattle,
      text('自摸与封顶', bloodCap),
      outOfCoins,
      ...friendsChoices,
    ],
  },
  demo: {
    info: [
      plain,
      triplets,
      suit,
      example('七对 4倍', 4, '七个对子，没有碰和杠。', '1133条 5577条 2244万 99万'),
      example('金钩钓 4倍', 4, '四组都已碰或杠，手里只剩一张牌单钓。', '77筒', '222筒', '555筒', '888条', '333条'),
      example('清对 8倍', 8, '清一色的对对胡。', '11133355599筒', '666筒'),
      quads(),
      example('清七对 16倍', 16, '清一色的七对。', '11223355667799筒'),
      example('十八罗汉 64倍', 64, '四组都是杠，单钓一张。', '66条', '1111条', '3333条', '5555万', '9999万'),
    ],
  },
});

/**
 * An example's multiplier stands in its title and again as a number, so both must change together.
 * In blood battles, a winning hand has at most two suits. They therefore have their own 七对 ending
 * in 99万, where the shared `pairs` has 99筒 as a third suit, and they leave out `mixedSuit`, which
 * needs winds or dragons. Their multipliers build on each other: 十八罗汉 is 金钩钓 with four kongs, each
 * of which doubles it, so 4 × 2 × 2 × 2 × 2 = 64.
 */
export const ruleTexts: Record<string, RuleFile> = {
  rule_4145: buyTiles,
  rule_1066: {
    name: '大众麻将',
    rule: {
      info: [
        tiles,
        text('胡牌', '凑成四组顺子或刻子加一对将牌，或七个对子即可胡牌。可以吃、碰和杠，自摸和点炮都可以胡。'),
        payers,
        text('杠牌', '胡牌时每有一副杠，多赢一倍底分。'),
        luckyWins,
      ],
    },
    demo: {
      info: [plain, triplets, mixedSuit, suit, pairs, quads()],
    },
  },
  rule_4041: blood(
    '血战到底',
    '开局前每人选出任意三张牌，与其他玩家交换。',
    ['血战', '一家胡牌后牌局继续，胡牌的玩家不再摸牌，直到三家胡牌或牌墙摸完。'],
    text(
      '好友房',
      '自摸、封顶、换三张、呼叫转移和番型以创建房间时的选择为准。“自摸加底”：自摸不翻番，多赢一份底分。“点杠花（点炮）”：杠了别人打出的牌，再摸牌胡，只由放杠者付。',
    ),
    text(
      '好友房和比赛的番型',
      '好友房可以选择以下番型。比赛只算幺九和将对，而且不封顶。幺九：每组牌和将牌都有一或九，四倍。将对：对对胡全是二、五、八，再乘四倍。门清：没有碰和明杠，二倍。中张：没有一和九，二倍。天地胡：第一次摸牌就胡，十六倍。',
    ),
  ),
  rule_4064: blood('血流成河', '开局前每人选出任意三张牌，与其他玩家交换，也可以不换。', [
    '血流',
    '胡牌后牌局继续，可以一胡再胡，直到牌墙摸完。胡过牌的玩家只能打刚摸到的牌。',
  ]),
  rule_4132: {
    name: '大同拐三角',
    rule: {
      info: [
        tiles,
        wild('混牌'),
        text('胡牌', '凑成四组顺子或刻子加一对将牌，或七个对子即可胡牌。可以吃、碰和杠，自摸和点炮都可以胡。'),
        payers,
        text('杠牌', '胡牌时每有一副杠，多赢一倍底分。'),
        luckyWins,
      ],
    },
    demo: {
      info: [
        plain,
        triplets,
        mixedSuit,
        suit,
        example('一条龙 4倍', 4, '一门花色从一到九，再加一组和一对。', '123456789万 567条 55筒'),
        example('七小对 4倍', 4, '七个对子，没有吃碰杠。有四张相同的牌时八倍。', '1133条 5577条 2244万 99筒'),
      ],
    },
  },
  rule_4135: {
    name: '杭州麻将',
    rule: {
      info: [
        tiles,
        wild('财神'),
        text('胡牌', '只能自摸胡牌，其余三家各付底分乘以倍数。可以吃、碰和杠。胡牌时每有一副杠，多赢一倍底分。'),
        text(
          '飘财',
          '打出财神就是飘财：其他玩家从此只能打刚摸到的牌，直到飘财的玩家再打出一张普通牌。飘财后胡牌，赢分翻倍。',
        ),
        text('加倍', '天胡和地胡十六倍；杠上开花和海底捞月各二倍。所有倍数相乘。'),
      ],
    },
    demo: { info: [plain, triplets, mixedSuit, suit, pairs, quads()] },
  },
};
