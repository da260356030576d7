import {
  E_MATCH_TURN_TYPE as Kind,
  type MatchEntry,
  type MatchTemplate,
  type Turn,
} from '../../src/core/wire/matchTypes.ts';
import { Raises, ruleWith } from '../../src/services/rooms/roomOptions.ts';

export interface Tournament {
  entry: MatchEntry & { tag_id: number };
  template: MatchTemplate & { min: number };
  /**
   * The best `desk_promote_num` players of each table advance to the next round, and then the best of the other players
   * until there are `promote_num`.
   */
  turns: Turn[];
  /** How many players are left at the start of each round. */
  players: number[];
  /** How many times each player can enter without a fee. `Infinity` means always. */
  free?: number;
  /** The row of `rewardConfig` with the prizes on the wheel that players get after a round they have won. */
  wheel?: number;
  /** The code with which a streamer's players find the tournament. */
  code?: number;
}

export const tags = [
  { tag_id: 1, tag_name: '新手赛', bn_url: '' },
  { tag_id: 2, tag_name: '定时赛', bn_url: '' },
  { tag_id: 3, tag_name: '大奖赛', bn_url: '' },
  { tag_id: 4, tag_name: '特色赛', bn_url: '' },
];

const FULL = 1;
const TIMED = 2;
const RUNNER = 3;
const [BLOOD, FLOW, TREASURES, ANIMALS, STARS] = [4041, 4064, 4123, 4146, 4150];
const [KAWUXING, BOUNTIES] = [4131, 4144];
const [DOU_DI_ZHU, GUANDAN, CHESS] = [1001, 4124, 4003];
const RULES = ruleWith(4041, { doublesSelfDrawn: 1, exchanges: 1, countsEnds: 1, passesKongs: 1 }).join();

const turn = { target1: 1, promote_num: 0, desk_promote_num: 0, desk_wait_num: 0, safe_num: 0, out_line: 1000 };
const FINAL: Turn = { ...turn, type: Kind.TURN_TYPE_DJ };

/** Returns the prizes: one for each of the first three places, and one for all others down to `lastPlace`. */
const bands = (lastPlace: number, ...rewards: number[]) =>
  JSON.stringify(
    rewards.map((id, at) => (at < 3 ? { id, start: at + 1, end: at + 1 } : { id, start: 4, end: lastPlace })),
  );
const fee = (type: number, ...cost: [prop_id: number, num: number][]) =>
  JSON.stringify({ type, cost: cost.map(([prop_id, num]) => ({ prop_id, num })) });

/**
 * Returns the text on a tournament's page. `own` says how the tournament starts and who advances; the sentences that
 * apply to all tournaments follow.
 */
const rules = (...own: string[]) =>
  [...own, '每位选手的初始积分为1000分', '奖励在比赛结束后通过邮件发放']
    .map((line, at) => `${'一二三四五'[at]}、${line}。`)
    .join('\n');

const TWO_TURNS = '第一轮每桌前2名带着积分晋级，第二轮决出名次';

let lastEntry = 0;

/** A tournament with eight players at two tables, then the final. The arguments override these defaults. */
function tournament(
  entry: Partial<MatchEntry> & Pick<Tournament['entry'], 'match_name' | 'tag_id'>,
  overrides: Partial<Tournament> = {},
): Tournament {
  const match_entry_id = ++lastEntry;
  const { template = { min: 8, max: 8 } } = overrides;
  return {
    entry: {
      match_entry_id,
      match_temp_id: match_entry_id + 10,
      match_type: FULL,
      game_id: BLOOD,
      player_max: 4,
      rule: RULES,
      des_info: rules('满8人开赛，共两轮', TWO_TURNS),
      des_banner: '',
      icon_area: 0,
      reward_id: bands(template.max, 601, 602, 603, 604),
      join_deduct_id: fee(0, [2, 1000]),
      sign_up: JSON.stringify({ type: '0' }),
      ...entry,
    },
    template,
    turns: [{ ...turn, type: Kind.TURN_TYPE_DJ, promote_num: 4, desk_promote_num: 2 }, FINAL],
    players: [8, 4],
    ...overrides,
  };
}

/** Like `tournament`, but with three players at a table. In mahjong games, they can choose a raise in each hand. */
const ofThree = (match_name: string, game_id: number) =>
  tournament(
    {
      tag_id: 4,
      match_name,
      game_id,
      player_max: 3,
      rule: ruleWith(4131, { raises: Raises.eachHand }).join(),
      des_info: rules('满6人开赛，共两轮', '第一轮每桌第1名和其余选手中的最高分带着积分晋级，第二轮决出名次'),
    },
    {
      template: { min: 6, max: 6 },
      turns: [{ ...turn, type: Kind.TURN_TYPE_DJ, promote_num: 3, desk_promote_num: 1, desk_wait_num: 1 }, FINAL],
      players: [6, 3],
    },
  );

/** Starts every ten minutes. Players can enrol during the last nine of them. */
const EVERY_TEN_MINUTES = {
  type: 1,
  apply: 540,
  apply_end: Array.from({ length: 144 }, (_, at) => Math.floor(at / 6) * 100 + (at % 6) * 10),
};
/** The same, but only from 22:00 to 4:00. */
const EVERY_TEN_MINUTES_AT_NIGHT = {
  ...EVERY_TEN_MINUTES,
  apply_end: EVERY_TEN_MINUTES.apply_end.filter((time) => time >= 2200 || time < 400),
};

const timed = (entry: { match_name: string; game_id?: number }, cron_conf: MatchTemplate['cron_conf']) =>
  tournament(
    {
      tag_id: 2,
      match_type: TIMED,
      des_info: rules('到点开赛，共两轮，请在开赛前1分钟内入场', '报名费会退还给未能参赛的选手', TWO_TURNS),
      ...entry,
    },
    { template: { min: 8, max: 8, cron_conf } },
  );

export const tournaments: Tournament[] = [
  tournament({ tag_id: 1, match_name: '血战新手赛', icon_area: 1 }),
  tournament({ tag_id: 1, match_name: '每日免费赛', icon_area: 2 }, { free: Number.POSITIVE_INFINITY }),
  tournament({ tag_id: 1, match_name: '畅玩赛', join_deduct_id: fee(0, [1, 1]) }, { free: 3 }),
  tournament({ tag_id: 1, match_name: '门票赛', join_deduct_id: fee(1, [904, 1], [2, 1000]) }),
  tournament({
    tag_id: 3,
    match_name: '贵族赛',
    icon_area: 3,
    join_deduct_id: fee(0, [2, 10_000]),
    reward_id: bands(8, 605, 606, 607, 608),
    sign_up: JSON.stringify({ type: '1,2', vip: [3, 9], exp: [5, 100], sign_varied: '0' }),
  }),

  timed({ match_name: '十分钟一场', game_id: FLOW }, EVERY_TEN_MINUTES),
  // Held every day in February, because some of the Spring Festival's fifteen days are always in that month.
  timed({ match_name: '春节大赛' }, { type: 1, month: [2], apply: 3600, apply_end: [1000, 1500, 2000] }),
  timed({ match_name: '深夜小赛' }, EVERY_TEN_MINUTES_AT_NIGHT),

  tournament(
    {
      tag_id: 3,
      match_type: RUNNER,
      match_name: '三十二强争霸赛',
      icon_area: 4,
      des_info:
        '一、满32人开赛，共四轮。\n二、前三轮各有一半选手晋级，最后一桌决出冠军。\n三、每赢一轮可转一次幸运转盘。\n四、奖励在比赛结束后通过邮件发放。',
      // About as much as a player wins here on average, so that coins can't be turned into diamonds without end.
      join_deduct_id: fee(0, [2, 40_000]),
      reward_id: bands(8, 611, 612, 613, 614),
    },
    {
      template: { min: 32, max: 32 },
      turns: [
        { ...turn, type: Kind.TURN_TYPE_DL, safe_num: 16, promote_num: 16 },
        { ...turn, type: Kind.TURN_TYPE_RS, promote_num: 8 },
        { ...turn, type: Kind.TURN_TYPE_DJ, promote_num: 4, desk_promote_num: 1, desk_wait_num: 2 },
        FINAL,
      ],
      players: [32, 16, 8, 4],
      wheel: 620,
    },
  ),

  tournament({ tag_id: 4, match_name: '多宝赛', game_id: TREASURES }),
  tournament({ tag_id: 4, match_name: '生肖赛', game_id: ANIMALS }),
  tournament({ tag_id: 4, match_name: '星座赛', game_id: STARS }),
  ofThree('卡五星赛', KAWUXING),
  ofThree('悬赏赛', BOUNTIES),

  tournament(
    {
      tag_id: 0,
      match_name: '清风直播间四人赛',
      anchor_uid: 100_001,
      des_info: rules('满4人开赛，一轮决出名次'),
    },
    {
      code: 123456,
      template: { min: 4, max: 4 },
      turns: [FINAL],
      players: [4],
    },
  ),
  tournament({ tag_id: 0, match_name: '清风直播间八人赛', anchor_uid: 100_001, game_id: FLOW }, { code: 123456 }),

  ofThree('斗地主赛', DOU_DI_ZHU),
  tournament({ tag_id: 4, match_name: '掼蛋赛', game_id: GUANDAN }),

  tournament(
    {
      tag_id: 4,
      match_name: '象棋赛',
      game_id: CHESS,
      player_max: 2,
      des_info: rules('满8人开赛，共三轮', '前两轮每桌的胜者晋级，和棋时排名靠前者晋级，第三轮决出冠军'),
    },
    {
      turns: [
        { ...turn, type: Kind.TURN_TYPE_DJ, promote_num: 4, desk_promote_num: 1 },
        { ...turn, type: Kind.TURN_TYPE_DJ, promote_num: 2, desk_promote_num: 1 },
        FINAL,
      ],
      players: [8, 4, 2],
    },
  ),
];
