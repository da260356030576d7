/** The settings with which a friend room is created. */
export interface CreateData {
  game_id: number;
  user_num: number;
  last_key: number;
  di_jin: number;
  ju_shu: number;
  /** What `ju_shu` counts: 1 for hands, 2 for rounds. */
  play_type: number;
  pay_type: number;
  rule_num: number;
  /** The selected value for each rule. */
  rule: number[];
}

/** A choice between several numbers of players or hands. */
export interface Count {
  values: readonly number[];
  field: 'user_num' | 'ju_shu';
  unit: string;
}

/**
 * A choice between several values for one entry of `rule`. If the default value has no text, it isn't offered, but it
 * applies while no option is selected.
 */
export interface Choice {
  values: readonly number[];
  at: number;
  /**
   * Returns whether the choice is offered for these rules. If not, the last of its `values` applies. `last` is the text
   * of that value, used if the table `gameRoomRule` has no text for it.
   */
  when?(rule: readonly number[]): boolean;
  last?: string;
  /** Selecting a value also sets all other entries of `rule`: those listed here for the value become 1, the rest 0. */
  presets?: readonly (readonly number[])[];
}

/** Entries of `rule` that are on or off. If on, they are 1 or have the value given here. */
export interface Flags {
  flags: readonly number[];
  values?: readonly number[];
}

/**
 * Rule with a number, such as an extra stake: either all players choose their own, or one number up to `most` applies
 * to everyone.
 */
export interface SharedNumber {
  at: number;
  free: number;
  most: number;
}

/** If several groups in a row have the same title, it is only shown once. */
export type RuleGroup = { title: string } & (Count | Choice | Flags | SharedNumber);

interface Panel {
  /**
   * `rule_num` is the number of rules that the server expects. It is only given if it differs from the length of
   * `rule`.
   */
  defaults: Pick<CreateData, 'user_num' | 'ju_shu' | 'rule'> & { rule_num?: number };
  groups: readonly RuleGroup[];
  /** Returns the flags that can't be combined with the selection. */
  locks?(data: CreateData): number[];
  /**
   * Maps a flag to the one that it requires. Switching a flag on also switches on the required one; switching the
   * required one off also switches off the flag.
   */
  needs?: Readonly<Record<number, number>>;
  /** Flags of which at most one can be on. */
  apart?: readonly number[];
  /** True if there are so many options that the panel links to the game's rules. */
  isExplained?: true;
}

const handCounts = (...values: number[]): RuleGroup => ({ title: '局数', values, field: 'ju_shu', unit: '局' });
const playerCounts = (...values: number[]): RuleGroup => ({ title: '人数', values, field: 'user_num', unit: '人' });
const PLAIN_PANEL: Panel = { defaults: { user_num: 4, ju_shu: 4, rule: [] }, groups: [handCounts(4, 8)] };

/**
 * Whether players of game 4117 buy several horses (tiles drawn after a win that can raise its payment), so that their
 * number can be chosen.
 */
const buysSeveralHorses = (rule: readonly number[]): boolean => rule[2] === 1 || rule[2] === 2;

/**
 * The options for rooms of each game. Their texts are in the table `gameRoomRule`; an option without a text isn't
 * offered.
 */
export const RULE_PANELS: Record<number, Panel | undefined> = {
  1066: PLAIN_PANEL,
  4003: { defaults: { user_num: 2, ju_shu: 1, rule: [] }, groups: [handCounts(1, 3, 5)] },
  4010: {
    defaults: { user_num: 4, ju_shu: 8, rule: [0, 1, 0, 0, 0, 0, 0, 0] },
    groups: [
      playerCounts(2, 3, 4),
      handCounts(8, 16),
      { title: '庄', flags: [0, 1] },
      { title: '加番', flags: [2, 3, 4] },
      { title: '加番', flags: [5, 6, 7] },
    ],
  },
  4023: {
    defaults: { user_num: 4, ju_shu: 8, rule: [0, 1, 1, 1, 1, 1] },
    groups: [
      playerCounts(2, 3, 4),
      handCounts(8, 16),
      { title: '庄', flags: [0, 1] },
      { title: '加番', flags: [2, 3, 4, 5] },
    ],
  },
  4024: {
    defaults: { user_num: 4, ju_shu: 8, rule: [0, 1, 0, 0, 0, 0, 0, 0, 0, 0] },
    groups: [
      playerCounts(2, 3, 4),
      handCounts(8, 16),
      { title: '庄', flags: [0, 1] },
      { title: '加番', flags: [2, 3, 4, 5] },
      { title: '加番', flags: [6, 7, 9, 8] },
    ],
  },
  4035: {
    defaults: { user_num: 4, ju_shu: 8, rule: [15], rule_num: 8 },
    groups: [playerCounts(3, 4), handCounts(8, 16), { title: '下炮', at: 0, free: 15, most: 10 }],
  },
  4040: {
    defaults: { user_num: 2, ju_shu: 8, rule: [0, 0] },
    groups: [handCounts(8, 16), { title: '花牌', values: [0, 1], at: 0 }, { title: '宝牌', values: [0, 1], at: 1 }],
  },
  4041: {
    defaults: { user_num: 4, ju_shu: 3, rule: [0, 1, 0, 1, 1, 0, 0, 1] },
    groups: [
      handCounts(3, 6),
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
      playerCounts(3, 2),
      handCounts(8, 16),
      { title: '漂分', values: [0, 1, 2, 3, 4], at: 0 },
      { title: '亮倒', values: [0, 1], at: 1 },
      { title: '买马', values: [0, 1, 2, 3], at: 2 },
      { title: '马数', values: [1, 2, 3], at: 3, when: buysSeveralHorses, last: '六马' },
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
      playerCounts(4, 3),
      handCounts(8, 16),
      { title: '封顶', values: [0, 1], at: 0 },
      { title: '翻倍', flags: [1, 2, 3, 4] },
      { title: '玩法', flags: [5, 6, 9, 7, 8] },
    ],
    // Flag 2 (winds count as repeated wild tiles) requires flag 1, and can't be combined with flag 8 (no winds). With
    // four players, no tiles can be left out (flags 7 and 8).
    needs: { 2: 1 },
    apart: [7, 8],
    locks: ({ user_num, rule }) => {
      if (user_num === 4) return [7, 8];
      return rule[8] ? [2] : [];
    },
  },
  4123: PLAIN_PANEL,
  4132: PLAIN_PANEL,
  4133: {
    // Entries 3 and 4 can't be changed by players. As they are 1, the table lists raises and the banker's consecutive
    // wins as separate parts of the score.
    defaults: { user_num: 4, ju_shu: 4, rule: [0, 0, 0, 1, 1, 0, 0, 0, 1] },
    groups: [handCounts(4, 8), { title: '玩法', flags: [8, 6] }],
  },
  4135: PLAIN_PANEL,
  4136: PLAIN_PANEL,
  4149: PLAIN_PANEL,
  4146: PLAIN_PANEL,
  4150: PLAIN_PANEL,
};

export function defaultSettings(game: number): CreateData {
  const { user_num, ju_shu, rule, rule_num = rule.length } = RULE_PANELS[game]!.defaults;
  const common = { last_key: 0, di_jin: 100, play_type: 1, pay_type: 2 };
  return { ...common, game_id: game, user_num, ju_shu, rule: [...rule], rule_num };
}
