import { tileValues } from '../../table/board/notation.ts';

/** Stars that form a map together. The first map has the number 1. */
const MAPS = ['鼠牛', '虎猪', '兔狗', '龙鸡', '蛇猴', '马羊', '猴鼠龙', '猪兔羊', '虎马狗', '蛇鸡牛'].map(tileValues);
/** The number that stands for all maps. */
const ALL_MAPS = 19;

/**
 * By how much wins are multiplied for this number of lit stars. Up to three stars count 2 each, up to six 4 each, up to
 * nine 6 each, and more than nine 8 each.
 */
export function starMultiplier(count: number): number {
  const valuePerStar = 2 * Math.min(4, Math.ceil(count / 3));
  return Math.max(1, count * valuePerStar);
}

export const starsOfMap = (map: number): readonly number[] => MAPS[map - 1] ?? [];

const mapNumbers = MAPS.map((_, index) => index + 1);

export const completedMaps = (stars: readonly number[]): number[] =>
  mapNumbers.filter((map) => starsOfMap(map).every((star) => stars.includes(star)));

/** Returns the numbers of all maps that a player has, even if the server sent the one that stands for all. */
export const expandMaps = (sentMaps: readonly number[]): readonly number[] =>
  sentMaps.includes(ALL_MAPS) ? mapNumbers : sentMaps;
