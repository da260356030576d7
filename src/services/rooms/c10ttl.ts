/** Modes of the make-ten game. They are also the ids of its levels and rooms. */
export const C10TTL_MODE = {
  NONE: 0,
  SIMPLENESS: 70001,
  COMMON: 70002,
  DIFFICULTY: 70003,
  RANK_TIME: 70004,
  RANK_SCORE: 70005,
  FIGHT: 70006,
  ENDLESS: 70007,
} as const;
export type C10TTL_MODE = (typeof C10TTL_MODE)[keyof typeof C10TTL_MODE];

/** Whether a make-ten game runs only on the device or against other players. */
export const C10TTL_NETWORK = { NONE: 0, SINGLE: 1, NETWORK: 2 } as const;
export type C10TTL_NETWORK = (typeof C10TTL_NETWORK)[keyof typeof C10TTL_NETWORK];

export const C10TTL_EVENT = {
  game_start: 'c10_game_start', // Arguments: the room to enter, and the number 3.
} as const;
