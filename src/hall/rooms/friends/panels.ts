import {
  FREE_CHOICE,
  type GameWithOptions,
  type OptionName,
  type RoomOptions,
  ruleWith,
} from '../../../services/rooms/roomOptions.ts';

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
 * A choice between several values for one option. If the default value has no text, it isn't offered, but it applies
 * while none of the others is selected.
 */
export interface Choice<Name extends string = string> {
  values: readonly number[];
  option: Name;
  /**
   * The choice is only offered while another option has one of these values. Otherwise, the last of its own `values`
   * applies. `last` is the text of that value, used if the table `gameRoomRule` has no text for it.
   */
  when?: { option: Name; values: readonly number[] };
  last?: string;
  /** Selecting a value also sets all other options: to what is given here for the value, or else to 0. */
  presets?: readonly Partial<Record<Name, number>>[];
}

/** Options that are on or off. If on, they are 1 or have the value given here. */
export interface Flags<Name extends string = string> {
  flags: readonly Name[];
  values?: readonly number[];
}

/**
 * Option with a number, such as an extra stake: either all players choose their own, or one number up to `most` applies
 * to everyone.
 */
export interface SharedNumber<Name extends string = string> {
  option: Name;
  free: number;
  most: number;
}

/** If several groups in a row have the same title, it is only shown once. */
export type RuleGroup<Name extends string = string> = { title: string } & (
  | Count
  | Choice<Name>
  | Flags<Name>
  | SharedNumber<Name>
);

interface Panel<Name extends string = string> {
  /**
   * Options that aren't given are 0. `rule_num` is the number of rules that the server expects. It is only given if it
   * differs from the length of `rule`.
   */
  defaults: Pick<CreateData, 'user_num' | 'ju_shu'> & { options?: Partial<Record<Name, number>>; rule_num?: number };
  groups: readonly RuleGroup<Name>[];
  /** Returns the flags that can't be combined with the selection. */
  locks?(playerCount: number, isOn: (option: Name) => boolean): Name[];
  /**
   * Maps a flag to the one that it requires. Switching a flag on also switches on the required one; switching the
   * required one off also switches off the flag.
   */
  needs?: { readonly [Flag in Name]?: Name };
  /** Flags of which at most one can be on. */
  apart?: readonly Name[];
  /** True if there are so many options that the panel links to the game's rules. */
  isExplained?: true;
}

const handCounts = (...values: number[]) => ({ title: '局数', values, field: 'ju_shu', unit: '局' }) as const;
const playerCounts = (...values: number[]) => ({ title: '人数', values, field: 'user_num', unit: '人' }) as const;

/** The options of game 4117 that are usually on in a region. */
const USUAL: RoomOptions<4117> = { countsDice: 1, other13: 1 };

/** The panels of all games whose rooms have options. */
const PANELS: { [Game in GameWithOptions]?: Panel<OptionName<Game>> } = {
  4010: {
    defaults: { user_num: 4, ju_shu: 8, options: { asksOthers: 1 } },
    groups: [
      playerCounts(2, 3, 4),
      handCounts(8, 16),
      { title: '庄', flags: ['asksBanker', 'asksOthers'] },
      { title: '加番', flags: ['noWildTile', 'wildPair', 'middleFive'] },
      { title: '加番', flags: ['kongDraw', 'dragon', 'wildDragon'] },
    ],
  },
  4023: {
    defaults: {
      user_num: 4,
      ju_shu: 8,
      options: { asksOthers: 1, wildPair: 1, middleFive: 1, kongDraw: 1, dragon: 1 },
    },
    groups: [
      playerCounts(2, 3, 4),
      handCounts(8, 16),
      { title: '庄', flags: ['asksBanker', 'asksOthers'] },
      { title: '加番', flags: ['wildPair', 'middleFive', 'kongDraw', 'dragon'] },
    ],
  },
  4024: {
    defaults: { user_num: 4, ju_shu: 8, options: { asksOthers: 1 } },
    groups: [
      playerCounts(2, 3, 4),
      handCounts(8, 16),
      { title: '庄', flags: ['asksBanker', 'asksOthers'] },
      { title: '加番', flags: ['noWildTile', 'wildPair', 'middleFive', 'kongDraw'] },
      { title: '加番', flags: ['dragon', 'wildDragon', 'declaredAlone', 'declaredLevel'] },
    ],
  },
  4035: {
    defaults: { user_num: 4, ju_shu: 8, options: { addedStake: FREE_CHOICE }, rule_num: 8 },
    groups: [
      playerCounts(3, 4),
      handCounts(8, 16),
      { title: '下炮', option: 'addedStake', free: FREE_CHOICE, most: 10 },
    ],
  },
  4040: {
    defaults: { user_num: 2, ju_shu: 8 },
    groups: [
      handCounts(8, 16),
      { title: '花牌', values: [0, 1], option: 'noFlowers' },
      { title: '宝牌', values: [0, 1], option: 'noTreasure' },
    ],
  },
  4041: {
    defaults: { user_num: 4, ju_shu: 3, options: { doublesSelfDrawn: 1, exchanges: 1, countsEnds: 1, passesKongs: 1 } },
    groups: [
      handCounts(3, 6),
      { title: '封顶', values: [3, 4, 5, 0], option: 'maxDoublings' },
      { title: '自摸', values: [0, 1], option: 'doublesSelfDrawn' },
      { title: '杠上花', values: [0, 1], option: 'allPayAfterKong' },
      { title: '玩法', flags: ['exchanges', 'countsEnds', 'countsMiddles', 'countsFirst', 'passesKongs'] },
    ],
  },
  4117: {
    isExplained: true,
    defaults: { user_num: 3, ju_shu: 8, options: { horsePairs: 3, cap: 1, countsDice: 1 } },
    groups: [
      playerCounts(3, 2),
      handCounts(8, 16),
      { title: '漂分', values: [0, 1, 2, 3, 4], option: 'raises' },
      { title: '亮倒', values: [0, 1], option: 'showsAll' },
      { title: '买马', values: [0, 1, 2, 3], option: 'horses' },
      {
        title: '马数',
        values: [1, 2, 3],
        option: 'horsePairs',
        when: { option: 'horses', values: [1, 2] },
        last: '六马',
      },
      { title: '封顶', values: [0, 1, 2], option: 'cap' },
      { title: '出局', values: [0, 1, 2], option: 'elimination' },
      { title: '四归', values: [0, 1], option: 'fourOfAKind' },
      { title: '玩法', flags: ['other7', 'countsDice', 'other9', 'other10'] },
      { title: '玩法', values: [0, 1, 2], option: 'other11' },
      { title: '玩法', values: [0, 1, 2], option: 'other12' },
      { title: '玩法', flags: ['other13', 'other14', 'other15', 'other16'] },
      { title: '玩法', flags: ['other17', 'other18', 'other19'], values: [4, 5, 6] },
      {
        title: '地区',
        values: [0, 1, 2, 3],
        option: 'region',
        presets: [USUAL, { other13: 1 }, { ...USUAL, cap: 1, other14: 1 }, USUAL],
      },
    ],
  },
  4118: {
    isExplained: true,
    defaults: {
      user_num: 4,
      ju_shu: 8,
      options: { hasLimit: 1, doublesSameWild: 1, doublesWind: 1, doublesMiddle: 1 },
    },
    groups: [
      playerCounts(4, 3),
      handCounts(8, 16),
      { title: '封顶', values: [0, 1], option: 'hasLimit' },
      { title: '翻倍', flags: ['doublesSameWild', 'doublesWind', 'doublesMiddle', 'doublesEqualDice'] },
      { title: '玩法', flags: ['paysExtra', 'lastRound', 'randomSeats', 'noCharacters', 'noWinds'] },
    ],
    // A wind as the wild tile counts like the same wild tile again, so it requires that option. It can't be the wild tile
    // if the winds are left out. With four players, no tiles can be left out.
    needs: { doublesWind: 'doublesSameWild' },
    apart: ['noCharacters', 'noWinds'],
    locks: (playerCount, isOn) => {
      if (playerCount === 4) return ['noCharacters', 'noWinds'];
      return isOn('noWinds') ? ['doublesWind'] : [];
    },
  },
  4133: {
    // Players can't change the options that only appear here. As they are on, the table lists raises and the banker's
    // consecutive wins as separate parts of the score.
    defaults: { user_num: 4, ju_shu: 4, options: { listsRaises: 1, listsConsecutiveWins: 1, asksToRaise: 1 } },
    groups: [handCounts(4, 8), { title: '玩法', flags: ['asksToRaise', 'wild'] }],
  },
};

/**
 * What can be chosen for rooms of each game. The texts of the options are in the table `gameRoomRule`; an option without
 * a text isn't offered.
 */
export const RULE_PANELS: Record<number, Panel | undefined> = {
  ...PANELS,
  4003: { defaults: { user_num: 2, ju_shu: 1 }, groups: [handCounts(1, 3, 5)] },
};
for (const game of [1066, 4123, 4132, 4135, 4136, 4146, 4149, 4150]) {
  RULE_PANELS[game] = { defaults: { user_num: 4, ju_shu: 4 }, groups: [handCounts(4, 8)] };
}

export function defaultSettings(game: number): CreateData {
  const { options = {}, ...counts } = RULE_PANELS[game]!.defaults;
  const rule = ruleWith(game as GameWithOptions, options);
  const common = { last_key: 0, di_jin: 100, play_type: 1, pay_type: 2 };
  return { ...common, game_id: game, rule, rule_num: rule.length, ...counts };
}
