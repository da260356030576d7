import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    /** By game ID: the IDs of the goods sold for each room level. `level0` is the lowest level. */
    suibeishop: { gameid?: number } & Record<`level${number}`, number[] | undefined>;
  }
}

export const ROOM_LEVELS = ['初级场', '中级场', '高级场', '大师场', '至尊场', '活动场', '活动场'];

/**
 * Returns, for each room level of the selected game, the IDs of the packs that contain 穗贝, the currency that some rooms
 * use instead of coins.
 */
export function roomPacks(): number[][] {
  const row = D.suibeishop[globalData.selectedGameID];
  return ROOM_LEVELS.map((_, level) => row?.[`level${level}`] ?? []);
}
