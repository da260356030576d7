import { tileValues } from '../../table/board/notation.ts';

/** Stars that form a map together. The first map has the number 1. */
const MAPS = ['鼠牛', '虎猪', '兔狗', '龙鸡', '蛇猴', '马羊', '猴鼠龙', '猪兔羊', '虎马狗', '蛇鸡牛'].map(tileValues);
/** The number that stands for all maps. */
const ALL_MAPS = 19;

/** By how much wins are multiplied for this number of lit stars. The more there are, the more each one counts. */
export function starMultiplier(count: number): number {
  const valuePerStar = [0, 3, 6, 9].filter((fewer) => count > fewer).length * 2;
  return Math.max(1, count * valuePerStar);
}

export const completedMaps = (stars: readonly number[]): number[] =>
  MAPS.flatMap((map, index) => (map.every((star) => stars.includes(star)) ? [index + 1] : []));

export const starsOfMap = (map: number): readonly number[] => MAPS[map - 1] ?? [];

/** Returns the numbers of all maps that a player has, even if the server sent the one that stands for all. */
export const expandMaps = (sentMaps: readonly number[]): readonly number[] =>
  sentMaps.includes(ALL_MAPS) ? MAPS.map((_, index) => index + 1) : sentMaps;
