/*
 * The options of each game's rooms. Servers send and receive them as a list of numbers, `rule`, in which each option has
 * the position given here. Positions never change, because other servers use the same ones.
 */

/**
 * 天津麻将: whether the banker is asked to double the payments (坐庄), whether the others are asked to double theirs with
 * the banker (拉庄), and which patterns double a win as usual (素胡, 混吊, 捉五, 杠开, 龙, 本混).
 */
// biome-ignore format: a list of positions
const TIANJIN = {
  asksBanker: 0, asksOthers: 1, noWildTile: 2, wildPair: 3, middleFive: 4, kongDraw: 5, dragon: 6, wildDragon: 7,
};

/** The value of `addedStake` with which players choose their own stakes. */
export const FREE_CHOICE = 15;

/** When players choose a raise of the stake. From `fixed` on, the room determines it: 3 means a raise by 1, 4 by 2. */
export const Raises = { none: 0, firstHand: 1, eachHand: 2, fixed: 3 };
const KAWUXING = {
  /** How players can raise the stake, as a value of `Raises`. */
  raises: 0,
};

/** Which horses (tiles that can raise the payment) are drawn after a self-drawn win. */
export const Horses = { none: 0, pairs: 1, pairsForShownHands: 2, single: 3 };

/**
 * Options of game 4117 that the local hall plays without. Most have no name, because only the texts of other servers say
 * what they do.
 */
// biome-ignore format: a list of positions
const UNUSED = {
  elimination: 5, fourOfAKind: 6, other7: 7, other9: 9, other10: 10, other11: 11, other12: 12, other13: 13,
  other14: 14, other15: 15, other16: 16, other17: 17, other18: 18, other19: 19, region: 20,
};

/** The position of each option in `rule`, by game. */
const POSITIONS = {
  /** 斗地主 */
  1001: {
    /** With the value 6, the boxes around bombs blink three times, otherwise once. */
    bombBlinks: 0,
    /** Whether the landlord sees changes of the multiplier doubled, like their stake. */
    doublesForLandlord: 3,
  },
  4010: TIANJIN,
  /** 刮大风 */
  4023: { asksBanker: 0, asksOthers: 1, wildPair: 2, middleFive: 3, kongDraw: 4, dragon: 5 },
  /** 天津上台 */
  4024: {
    ...TIANJIN,
    /** Whether a ready hand that was declared at a level (上台) doubles the win one time more. */
    declaredLevel: 8,
    /** Whether a ready hand that was declared without a level (独暴) doubles the win one time more. */
    declaredAlone: 9,
  },
  /** 天津下炮 */
  4035: {
    /** The stake that each player adds to the payments for a win. With `FREE_CHOICE`, players choose their own. */
    addedStake: 0,
  },
  /** 二人麻将 among friends */
  4040: { noFlowers: 0, noTreasure: 1 },
  /** 神兽宝藏, and coin rooms of 二人麻将 */
  4115: { noFlowers: 4 },
  /** 血战到底 */
  4041: {
    /** How many times a win can be doubled. 0 means that there is no limit. */
    maxDoublings: 0,
    /** Whether a self-drawn win counts double. Otherwise it counts one stake more. */
    doublesSelfDrawn: 1,
    /**
     * Whether all players pay for a win on the tile drawn after a kong. Otherwise, the player who discarded the tile for
     * the kong pays alone.
     */
    allPayAfterKong: 2,
    /** Whether three tiles are exchanged before the first discard. */
    exchanges: 3,
    /** Whether two more patterns count: a 1 or 9 in every set, and nothing but triplets of 2, 5 and 8. */
    countsEnds: 4,
    /** Whether two more patterns count: no claimed tiles, and no 1 or 9. */
    countsMiddles: 5,
    /** Whether a self-drawn win counts more if it is in the player's first turn and nobody has a meld. */
    countsFirst: 6,
    /** Whether the payment for a kong goes to the player who wins on the discard after it. */
    passesKongs: 7,
  },
  /** 卡五星, and all its other versions */
  4131: KAWUXING,
  /** 疯狂卡五星 among friends */
  4117: {
    ...KAWUXING,
    /** Whether players who reveal their ready hand have to show all of it, and can't keep triplets face down. */
    showsAll: 1,
    /** Which horses (bonus tiles) are drawn, as a value of `Horses`. */
    horses: 2,
    /** The number of pairs of horses. */
    horsePairs: 3,
    /** The highest multiplier: 32 (0), 64 (1) or 128 (2). */
    cap: 4,
    /** Whether equal dice double the hand (上楼). */
    countsDice: 8,
    ...UNUSED,
  },
  /** 开口翻. The options that begin with `doubles` say when every win in a hand counts double. */
  4118: {
    /** Whether a win can't be worth more than the maximum. */
    hasLimit: 0,
    /** If the wild tile is the same as in the previous hand (连赖). */
    doublesSameWild: 1,
    /** If the wild tile is a wind (见风连赖). */
    doublesWind: 2,
    /** If the wild tile is a 2, 5 or 8 (将赖). */
    doublesMiddle: 3,
    /** If the dice are equal (豹子). */
    doublesEqualDice: 4,
    /** Whether the others pay extra when a player has laid aside seven skin tiles, or ten skin and wild tiles (七皮十杠). */
    paysExtra: 5,
    /** Whether each player draws one last time when the wall ends (海捞). */
    lastRound: 6,
    noCharacters: 7,
    noWinds: 8,
    randomSeats: 9,
  },
  /** 疯狂开口翻 */
  4120: {
    /** Whether winners leave the hand and the others play on. */
    playsOn: 15,
  },
  /** 红中麻将 and 疯狂红中 */
  4127: {
    /** Whether four birds (bonus tiles) are drawn after a win, and not only one. */
    fourBirds: 2,
  },
  /** 贵阳捉鸡 */
  4133: {
    /**
     * Additional chickens (bonus tiles). With 0 or 1, a tile turned up at the end of the hand determines one. With 0,
     * chickens among the discards count as well.
     */
    extraChickens: 1,
    /** Whether raises are listed as a separate part of the scores. */
    listsRaises: 3,
    /** Whether the points for the banker's consecutive wins are listed as a separate part of the scores. */
    listsConsecutiveWins: 4,
    /** Whether the 1 of dots is wild. */
    wild: 6,
    /** Whether players may raise before the deal. */
    asksToRaise: 8,
  },
};

export type GameWithOptions = keyof typeof POSITIONS;
/** The options of a room by name. Most are 1 if they are on, and 0 if they are off. */
export type RoomOptions<Game extends GameWithOptions> = { [Name in keyof (typeof POSITIONS)[Game]]?: number };
export type OptionName<Game extends GameWithOptions> = keyof RoomOptions<Game> & string;

/** Returns the options in a room's `rule` by name. An option is undefined if the server's list is too short for it. */
export function optionsOf<Game extends GameWithOptions>(game: Game, rule: readonly number[]): RoomOptions<Game> {
  const options: Record<string, number | undefined> = {};
  for (const [name, position] of Object.entries(positionsOf(game))) options[name] = rule[position];
  return options as RoomOptions<Game>;
}

/** Returns the `rule` of a room with these options. All others are 0. */
export function ruleWith<Game extends GameWithOptions>(game: Game, options: RoomOptions<Game>): number[] {
  const positions = positionsOf(game);
  const length = Math.max(-1, ...Object.values(positions)) + 1;
  const rule = Array<number>(length).fill(0);
  for (const [name, value] of Object.entries(options)) rule[positions[name]!] = value as number;
  return rule;
}

/**
 * Returns the position of an option in the `rule` of a game's rooms. Only meant for code that handles the options of all
 * games alike, because the compiler doesn't check the name.
 */
export const positionOf = (game: number, option: string): number => positionsOf(game)[option]!;

const positionsOf = (game: number) => (POSITIONS as Record<number, Record<string, number>>)[game] ?? {};
