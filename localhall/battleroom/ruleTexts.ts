/*
 * Builds the rules page of the battle rooms' game. Its `info` part is fixed text, while its `demo`
 * part is derived from `FanConfig` when the module loads, so names and multiples there follow the
 * configuration.
 */
import { FanConfig, CARD_TYPE_X8G as PATTERN, HU_TYPE_X8G as WAY } from '../../src/battleroom/rules/FanConfig.ts';
import type { RuleFile } from '../../src/hall/school/rules/ruleFile.ts';
import { example, text, withWild } from '../mahjong/ruleEntries.ts';

/** Patterns and ways of winning that multiply a win, but can't be shown by an example hand. */
const WITHOUT_EXAMPLE: readonly number[] = [
  PATTERN.Shuangminggang,
  PATTERN.Shierjinchai,
  PATTERN.Buqiuren,
  PATTERN.Quanqiuren,
  PATTERN.Juezhang,
  PATTERN.Qishoujiao,
  PATTERN.Haidilaoyue,
  PATTERN.Miaoshouhuichun,
  PATTERN.Daigen,
  WAY.Flower,
  WAY.RobKong,
  WAY.Re_Pao,
  WAY.Born,
  WAY.Lack_Born,
];

/** What multiplies a win, the most valuable first. The last tile of each example hand is the winning one. */
const multipliers = FanConfig.fanInfo.flatMap(({ id, name, multiple, Introduction, Card }) => {
  const title = `${name} ${multiple}倍`;
  // The first element of `Card` is the hand and the rest are its melds. An entry without a hand
  // becomes plain text if its id is in `WITHOUT_EXAMPLE`; otherwise the empty array makes
  // `flatMap` drop it from the page.
  const [hand, ...melds] = Card ?? [];
  if (hand) return withWild(example(title, multiple, Introduction, hand, ...melds), '中');
  return WITHOUT_EXAMPLE.includes(id) ? text(title, Introduction) : [];
});

/**
 * The numbers in these texts are written by hand and must agree with `TILES`: 27 suited tiles × 8
 * + 12 dragons = 228.
 */
export const ruleTexts: Record<string, RuleFile> = {
  rule_4148: {
    name: '红中血流',
    rule: {
      info: [
        text('牌数', '共二百二十八张：条、万、筒每种八张，红中十二张。胡牌时红中可以代替任何牌。'),
        text('五张相同', '手里没有红中时，有五张相同的牌就不能胡牌。'),
        text('换三张', '开局后每人选出三张牌，与其他玩家交换。'),
        text('定缺', '换牌后各选一门花色作为缺门。手里还有缺门的牌时不能胡牌。'),
        text('加倍卡', '第一张牌打出之前可以使用。胡牌时底分翻倍：初级x2，高级x8，至尊x32。'),
        text('破番卡', '第一张牌打出之前可以使用。胡牌时突破房间最大番数：初级x2，高级x8，至尊x32。'),
        text('血流', '胡牌以后手牌不变，之后摸到什么打什么，可以一胡再胡，直到牌墙摸完。一张牌可以让几家同时胡。'),
        text(
          '杠牌',
          '杠牌当场结算：暗杠每家付二倍底分，补杠每家付一倍，明杠由放杠者付二倍。红中可以当作杠的第四张，别人不能抢这样的杠。杠后打出的牌若有人胡，杠牌所得转给胡牌的玩家。',
        ),
        text('疯狂时刻', '四家都已胡牌，或牌墙只剩十六张时开始：十六张牌同时摸出、打出，谁听谁胡，不用动手。'),
        text('重出江湖', '松晶输光时，其他玩家会等您片刻。补足松晶即可接着打，也可以认输离开。'),
        text('查花猪', '牌墙摸完时，手里还有缺门花色的玩家赔给其余玩家。'),
        text('查大叫与退税', '牌墙摸完时，没有听牌的玩家赔给听牌的玩家，并退回杠牌所得。'),
      ],
    },
    demo: { info: multipliers },
  },
};
