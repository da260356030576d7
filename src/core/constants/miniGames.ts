/** How a draw of the ten-cell wheel is paid. */
export const c10WheelShowType = { FREE: 0, AD: 1, SHARE: 2, DIAMOND: 3 } as const;

/** What the lottery wheel can be spun for now. */
export const ShowType = { Free: 0, Ad: 1, share: 2, None: 3 } as const;

/** How a dig in the box game is paid; `EXTRA` claims what many digs have earned. */
export const GetType = { FREE: 1, AD: 2, SHARE: 3, DIAMOND: 4, EXTRA: 5 } as const;

/** Of a piece of the jigsaw. */
export const PieceState = { Lock: 1, Unlock: 2 } as const;

/** Of a reward that comes with progress. */
export const RewardState = { None: 0, Disabled: 1, Available: 2, Done: 3 } as const;

/** Refusals that the games answer themselves: an item is short, a new day has begun, no turn is left. */
export const MiniGameError = { SHORT: 1008021, RESET: 1008035, NO_TURN: 1008036 } as const;
