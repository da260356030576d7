/** What a room is made with. */
export interface CreateData {
  game_id: number;
  user_num: number;
  last_key: number;
  di_jin: number;
  ju_shu: number;
  /** 1 counts hands, 2 rounds. */
  play_type: number;
  pay_type: number;
  rule_num: number;
  /** The choice made for each rule. */
  rule: number[];
}

/** One of some numbers. */
export interface Count {
  values: readonly number[];
  field: 'user_num' | 'ju_shu';
  unit: string;
}

/** One of some values for a place in the rule. Where the default has no words, it holds while none is on. */
export interface Choice {
  values: readonly number[];
  at: number;
  /** Asked only then; otherwise it is the last one. That one may need no words in a room's rules, and has these here. */
  when?(rule: readonly number[]): boolean;
  last?: string;
  /** A tap on one of them sets the whole rule anew: these are 1 then, all others 0. */
  presets?: readonly (readonly number[])[];
}

/** Entries of the rule that are on or off. On they are 1, or have values of their own. */
export interface Flags {
  flags: readonly number[];
  values?: readonly number[];
}

/** Everybody chooses for himself, or a number up to `most` is the same for all. */
export interface SharedNumber {
  at: number;
  free: number;
  most: number;
}

/** A title that stands above already isn't said again. */
export type RuleGroup = { title: string } & (Count | Choice | Flags | SharedNumber);

interface Panel {
  /** `rule_num` where the server counts otherwise than there are entries. */
  defaults: Pick<CreateData, 'user_num' | 'ju_shu' | 'rule'> & { rule_num?: number };
  groups: readonly RuleGroup[];
  /** Flags that can't be on together with what is chosen. */
  locks?(data: CreateData): number[];
  /** Flags that are only on with another one: it comes with them, and they go with it. */
  needs?: Readonly<Record<number, number>>;
  /** Flags of which one at most is on. */
  apart?: readonly number[];
  /** There is so much to choose that the panel leads to the rules. */
  isExplained?: true;
}

const hands = (...values: number[]): RuleGroup => ({ title: '局数', values, field: 'ju_shu', unit: '局' });
const players = (...values: number[]): RuleGroup => ({ title: '人数', values, field: 'user_num', unit: '人' });
const PLAIN: Panel = { defaults: { user_num: 4, ju_shu: 4, rule: [] }, groups: [hands(4, 8)] };

/**
 * What can be chosen for the rooms of each game; the words stand in the table `gameRoomRule`. What has none there isn't
 * offered.
 */
export const PANELS: Record<number, Panel | undefined> = {
  1066: PLAIN,
  4003: { defaults: { user_num: 2, ju_shu: 1, rule: [] }, groups: [hands(1, 3, 5)] },
  4010: {
    defaults: { user_num: 4, ju_shu: 8, rule: [0, 1, 0, 0, 0, 0, 0, 0] },
    groups: [
      players(2, 3, 4),
      hands(8, 16),
      { title: '庄', flags: [0, 1] },
      { title: '加番', flags: [2, 3, 4] },
      { title: '加番', flags: [5, 6, 7] },
    ],
  },
  4023: {
    defaults: { user_num: 4, ju_shu: 8, rule: [0, 1, 1, 1, 1, 1] },
    groups: [players(2, 3, 4), hands(8, 16), { title: '庄', flags: [0, 1] }, { title: '加番', flags: [2, 3, 4, 5] }],
  },
  4024: {
    defaults: { user_num: 4, ju_shu: 8, rule: [0, 1, 0, 0, 0, 0, 0, 0, 0, 0] },
    groups: [
      players(2, 3, 4),
      hands(8, 16),
      { title: '庄', flags: [0, 1] },
      { title: '加番', flags: [2, 3, 4, 5] },
      { title: '加番', flags: [6, 7, 9, 8] },
    ],
  },
  4035: {
    defaults: { user_num: 4, ju_shu: 8, rule: [15], rule_num: 8 },
    groups: [players(3, 4), hands(8, 16), { title: '下炮', at: 0, free: 15, most: 10 }],
  },
  4040: {
    defaults: { user_num: 2, ju_shu: 8, rule: [0, 0] },
    groups: [hands(8, 16), { title: '花牌', values: [0, 1], at: 0 }, { title: '宝牌', values: [0, 1], at: 1 }],
  },
  4041: {
    defaults: { user_num: 4, ju_shu: 3, rule: [0, 1, 0, 1, 1, 0, 0, 1] },
    groups: [
      hands(3, 6),
      { title: '封顶', values: [3, 4, 5, 0], at: 0 },
      { title: '自摸', values: [0, 1], at: 1 },
      { title: '杠上花', values: [0, 1], at: 2 },
      { title: '玩法', flags: [3, 4, 5, 6, 7] },
    ],
  },
  4117: {
    isExplained: true,
    defaults: { user_num: 3, ju_shu: 8, rule: [0, 0, 0, 3, 1, 0, 0, 0, 1, ...Array<number>(12).fill(0)] },
    groups: [
      players(3, 2),
      hands(8, 16),
      { title: '漂分', values: [0, 1, 2, 3, 4], at: 0 },
      { title: '亮倒', values: [0, 1], at: 1 },
      { title: '买马', values: [0, 1, 2, 3], at: 2 },
      { title: '马数', values: [1, 2, 3], at: 3, when: (rule) => rule[2] === 1 || rule[2] === 2, last: '六马' },
      { title: '封顶', values: [0, 1, 2], at: 4 },
      { title: '出局', values: [0, 1, 2], at: 5 },
      { title: '四归', values: [0, 1], at: 6 },
      { title: '玩法', flags: [7, 8, 9, 10] },
      { title: '玩法', values: [0, 1, 2], at: 11 },
      { title: '玩法', values: [0, 1, 2], at: 12 },
      { title: '玩法', flags: [13, 14, 15, 16] },
      { title: '玩法', flags: [17, 18, 19], values: [4, 5, 6] },
      { title: '地区', values: [0, 1, 2, 3], at: 20, presets: [[8, 13], [13], [4, 8, 13, 14], [8, 13]] },
    ],
  },
  4118: {
    isExplained: true,
    defaults: { user_num: 4, ju_shu: 8, rule: [1, 1, 1, 1, 0, 0, 0, 0, 0, 0] },
    groups: [
      players(4, 3),
      hands(8, 16),
      { title: '封顶', values: [0, 1], at: 0 },
      { title: '翻倍', flags: [1, 2, 3, 4] },
      { title: '玩法', flags: [5, 6, 9, 7, 8] },
    ],
    // Winds count like a wild tile that comes again; only three can play with fewer tiles.
    needs: { 2: 1 },
    apart: [7, 8],
    locks: ({ user_num, rule }) => (user_num === 4 ? [7, 8] : rule[8] ? [2] : []),
  },
  4123: PLAIN,
  4132: PLAIN,
  4133: {
    // Raises and the banker's row have parts of their own.
    defaults: { user_num: 4, ju_shu: 4, rule: [0, 0, 0, 1, 1, 0, 0, 0, 1] },
    groups: [hands(4, 8), { title: '玩法', flags: [8, 6] }],
  },
  4135: PLAIN,
  4136: PLAIN,
  4149: PLAIN,
  4146: PLAIN,
  4150: PLAIN,
};

export function defaultsOf(game: number): CreateData {
  const { user_num, ju_shu, rule, rule_num = rule.length } = PANELS[game]!.defaults;
  const common = { last_key: 0, di_jin: 100, play_type: 1, pay_type: 2 };
  return { ...common, game_id: game, user_num, ju_shu, rule: [...rule], rule_num };
}
