import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    /** By game ID: the goods sold for each room level, lowest level first. */
    suibeishop: Record<`level${number}`, number[] | undefined>;
  }
}

export const ROOM_LEVELS = ['初级场', '中级场', '高级场', '大师场', '至尊场', '活动场', '活动场'];

/** IDs of the goods that sell the second currency for the selected game, one list per room level. */
export function roomPacks(): number[][] {
  const row = D.suibeishop[globalData.selectedGameID];
  return ROOM_LEVELS.map((_, level) => row?.[`level${level}`] ?? []);
}
