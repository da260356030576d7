/** How a spin of the make-ten game's wheel is paid for. */
export const c10WheelShowType = { FREE: 0, AD: 1, SHARE: 2, DIAMOND: 3 } as const;

/** How the lottery wheel can be spun at the moment. */
export const ShowType = { Free: 0, Ad: 1, share: 2, None: 3 } as const;

/**
 * How the player pays for digging once in the game of digging up boxes; `EXTRA` claims an additional reward for the
 * number of prizes dug up so far.
 */
export const GetType = { FREE: 1, AD: 2, SHARE: 3, DIAMOND: 4, EXTRA: 5 } as const;

/** State of a piece in the jigsaw activity. */
export const PieceState = { Lock: 1, Unlock: 2 } as const;

/** State of a reward that players earn by making progress in the jigsaw activity. */
export const RewardState = { None: 0, Disabled: 1, Available: 2, Done: 3 } as const;

/**
 * Error codes that the mini-games handle themselves: the player has too few items, a new day has begun, or no turns are
 * left.
 */
export const MiniGameError = { SHORT: 1008021, RESET: 1008035, NO_TURN: 1008036 } as const;
