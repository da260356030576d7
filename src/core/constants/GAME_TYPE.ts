export const GAME_TYPE = {
  NET_GAME: 1, // played with the server
  DANJI: 2, // a single player's table that runs without it
} as const;
export type GAME_TYPE = (typeof GAME_TYPE)[keyof typeof GAME_TYPE];
