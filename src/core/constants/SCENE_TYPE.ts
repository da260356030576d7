/** Situations in which the client requests the activities to show. Those without a note are never requested. */
export const SCENE_TYPE = {
  TYPE_0: 0, // not set
  TYPE_1: 1, // entering a coin room below its minimum stake
  TYPE_2: 2, // after the coin animation at a table
  TYPE_3: 3, // after a coin-room result
  TYPE_4: 4,
  TYPE_5: 5, // the hall's column on the left
  TYPE_6: 6, // back from a coin-room table
  TYPE_7: 7, // at a coin-room table, also for its blessing reward
  TYPE_8: 8, // after a later login of the day
  TYPE_9: 9, // after the first login of the day
  TYPE_10: 10,
  TYPE_11: 11, // in-game screens and settlement
  TYPE_12: 12,
  TYPE_13: 13, // friend room page
  TYPE_17: 17, // coin-room lobby of one rule set, also for its blessing reward
  TYPE_18: 18, // when the player has to move to another room after a hand
  TYPE_19: 19,
  TYPE_20: 20,
  TYPE_21: 21,
  TYPE_22: 22,
  TYPE_23: 23,
  TYPE_24: 24,
  TYPE_25: 25, // town and the data of button strips
  TYPE_26: 26, // friend room seat page
  TYPE_27: 27, // before a doubling card is used
  TYPE_28: 28, // diamond shop page and top-up offers
  TYPE_29: 29, // after the activities that follow the coin animation
  TYPE_30: 30, // task completion, scene restore after login, special red dots
  TYPE_34: 34, // next to the games in the hall
  TYPE_35: 35, // coin-room lobby on reload
  TYPE_42: 42, // leaving a coin room
  TYPE_43: 43, // coin-room lobby
  TYPE_44: 44, // button for hunting streamers
  TYPE_45: 45, // gift items, super gift, a shop page
  TYPE_46: 46, // gift items, super gift, a shop page
  TYPE_50: 50,
  TYPE_51: 51, // make-ten pages
  TYPE_52: 52, // make-ten pages
  TYPE_53: 53, // make-ten task centre
  TYPE_54: 54, // entering the make-ten game
  TYPE_55: 55,
  TYPE_60: 60,
  TYPE_61: 61, // starting a single-player puzzle
  TYPE_91: 91, // before the shop opens from the "+" of coins
  TYPE_92: 92, // before the shop opens from the "+" of diamonds
  TYPE_93: 93, // before the shop opens from the "+" of hammers
  TYPE_94: 94,
  TYPE_999: 999, // list of the activity centre
} as const;
export type SCENE_TYPE = (typeof SCENE_TYPE)[keyof typeof SCENE_TYPE];
