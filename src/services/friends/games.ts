import { AppConfig } from '../../core/config/AppConfig.ts';
import { D } from '../../core/config/D.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    gameList: { gameId: number; gameName: string };
    /** By package. */
    province: { gameId: number[] };
  }
}

/** What can be played with friends, in the order in which it is shown. */
export const friendsGames = (): number[] => D.province[AppConfig.ApkID]?.gameId ?? [];

/** An empty text for a game that isn't known here. */
export const gameNameOf = (game: number): string => D.gameList[game]?.gameName ?? '';
