/** What `uiGamegoldflytip` shows for a player without coins: a countdown for buying some, or that they have given up. */
export const COIN_NOTE = { countdown: 0, givenUp: 1 } as const;
