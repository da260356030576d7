/** Whether a table needs the server. */
export const GAME_TYPE = {
  NET_GAME: 1, // played with the server
  DANJI: 2, // a single-player table that runs without the server
} as const;
export type GAME_TYPE = (typeof GAME_TYPE)[keyof typeof GAME_TYPE];
