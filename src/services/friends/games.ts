import { AppConfig } from '../../core/config/AppConfig.ts';
import { D } from '../../core/config/D.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    gameList: { gameId: number; gameName: string };
    /** The games that can be played with friends, by `ApkID`. */
    province: { apkId?: number; gameId: number[] };
  }
}

/** Returns the games that can be played with friends, in the order in which they are shown. */
export const friendsGames = (): number[] => D.province[AppConfig.ApkID]?.gameId ?? [];

/** Returns the name of the game, or an empty string for an unknown one. */
export const gameNameOf = (game: number): string => D.gameList[game]?.gameName ?? '';
