import { tileValues } from '../../table/board/notation.ts';

/**
 * The star maps: groups of stars that a player can complete. Each star is named by the animal on its tile. The first
 * map has the number 1.
 */
const MAPS = ['鼠牛', '虎猪', '兔狗', '龙鸡', '蛇猴', '马羊', '猴鼠龙', '猪兔羊', '虎马狗', '蛇鸡牛'].map(tileValues);
/** Number in messages that stands for all star maps. */
const ALL_MAPS = 19;

/**
 * Returns by how much wins are multiplied for this number of lit stars: 2 per star with up to three stars, 4 per star
 * with up to six, 6 per star with up to nine, and 8 per star with more.
 */
export function starMultiplier(count: number): number {
  const valuePerStar = 2 * Math.min(4, Math.ceil(count / 3));
  return Math.max(1, count * valuePerStar);
}

export const starsOfMap = (map: number): readonly number[] => MAPS[map - 1] ?? [];

const mapNumbers = MAPS.map((_, index) => index + 1);

export const completedMaps = (stars: readonly number[]): number[] =>
  mapNumbers.filter((map) => starsOfMap(map).every((star) => stars.includes(star)));

/**
 * Returns the numbers of all star maps that a player has completed, even if the server only sent the number that stands
 * for all of them.
 */
export const expandMaps = (sentMaps: readonly number[]): readonly number[] =>
  sentMaps.includes(ALL_MAPS) ? mapNumbers : sentMaps;
