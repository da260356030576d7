/**
 * All numbers that requests for activities can contain to say where or when the activities will be shown. The ones in
 * use have names in `SCENE_TYPE` below.
 */
const sceneNumbers = {
  TYPE_0: 0,
  TYPE_1: 1,
  TYPE_2: 2,
  TYPE_3: 3,
  TYPE_4: 4,
  TYPE_5: 5,
  TYPE_6: 6,
  TYPE_7: 7,
  TYPE_8: 8,
  TYPE_9: 9,
  TYPE_10: 10,
  TYPE_11: 11,
  TYPE_12: 12,
  TYPE_13: 13,
  TYPE_17: 17,
  TYPE_18: 18,
  TYPE_19: 19,
  TYPE_20: 20,
  TYPE_21: 21,
  TYPE_22: 22,
  TYPE_23: 23,
  TYPE_24: 24,
  TYPE_25: 25,
  TYPE_26: 26,
  TYPE_27: 27,
  TYPE_28: 28,
  TYPE_29: 29,
  TYPE_30: 30,
  TYPE_34: 34,
  TYPE_35: 35,
  TYPE_42: 42,
  TYPE_43: 43,
  TYPE_44: 44,
  TYPE_45: 45,
  TYPE_46: 46,
  TYPE_50: 50,
  TYPE_51: 51,
  TYPE_52: 52,
  TYPE_53: 53,
  TYPE_54: 54,
  TYPE_55: 55,
  TYPE_60: 60,
  TYPE_61: 61,
  TYPE_91: 91,
  TYPE_92: 92,
  TYPE_93: 93,
  TYPE_94: 94,
  TYPE_999: 999,
} as const;

/**
 * Places and events for which the client requests activities from the server, to show them as buttons or popups. Each
 * has a name; numbers without one are never requested.
 */
export const SCENE_TYPE = {
  ...sceneNumbers,

  /** Stands for none of the places and events below. */
  NONE: 0,

  // Activity buttons on a screen
  HALL: 5,
  HALL_TOP_RIGHT: 34,
  COIN_LOBBY: 35,
  /**
   * The coin-room lobby's list of rooms for one rule set. The client also sends this number when it requests the prize
   * pools of these rooms.
   */
  RULE_SET_LOBBY: 17,
  /** The table of a coin room. The client also sends this number when it requests the room's prize pool. */
  COIN_TABLE: 7,
  /** The settlement after a hand in a coin room. */
  SETTLEMENT: 11,
  FRIENDS_HALL: 13,
  FRIENDS_TABLE: 26,
  TOWN: 25,
  /** Activities with free coins. Their red dots are also shown elsewhere. */
  FREE_COINS: 30,
  MAKE_TEN_RIGHT: 51,
  MAKE_TEN_LEFT: 52,
  MAKE_TEN_TASKS: 53,
  /** The lists of the activity center. */
  ACTIVITY_CENTRE: 999,

  // Events after which activity popups open
  FIRST_LOGIN: 9,
  /** A login that isn't the first of the day. */
  LATER_LOGIN: 8,
  COIN_LOBBY_OPENED: 43,
  /** The result of a hand in a coin room is shown. */
  AFTER_HAND: 3,
  /** The player has left a table and is back in the hall, in a lobby or on the start page of the make-ten game. */
  BACK_IN_HALL: 6,
  LEAVING_COIN_ROOM: 42,
  LEAVING_BUY_TILES: 61,

  // Activities offered to players who lack something
  TOO_POOR_FOR_ROOM: 1,
  /** The player has lost their last coins during a hand. */
  OUT_OF_COINS: 2,
  /** The player lacks the coins to stay in the room after a hand. */
  ROOM_CHANGE: 18,
  /** A player who has lost their last coins wants to continue at another table, but can't afford one. */
  NO_OTHER_TABLE: 29,
  /** The player has too few doubling cards, the items that double the score of a hand. */
  MISSING_CARDS: 27,
  /** The player has too little stamina for the make-ten game. */
  MISSING_STAMINA: 54,
  MISSING_COINS: 91,
  MISSING_DIAMONDS: 92,
  MISSING_HAMMERS: 93,

  // Activities offered on other screens
  DIAMOND_SHOP: 28,
  SHOP_BANNER: 46,
  DRESS_SUMMON: 45,
  STREAMER_HUNT: 44,
} as const;
export type SCENE_TYPE = (typeof SCENE_TYPE)[keyof typeof SCENE_TYPE];
