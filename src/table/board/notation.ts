import type { Tile } from './Board.ts';

/** Values of 1条, 1万 and 1筒. The values of the tiles from 2 to 9 follow. */
const FIRST_OF_SUIT: Record<string, number> = { 条: 10, 万: 21, 筒: 32 };
/**
 * All other tiles, one character each: honors, flowers, treasures, animals and gods. The key is the value of the first
 * tile; the others are numbered from there.
 */
const OTHER_TILES = { 1: '东南西北中发白', 46: '春夏秋冬梅兰竹菊元宝猴猪鼠兔马鸡牛蛇羊狗虎龙', 81: '福禄寿' };
const OTHER_VALUES: Record<string, number | undefined> = {};
for (const [first, characters] of Object.entries(OTHER_TILES)) {
  for (const [index, character] of [...characters].entries()) OTHER_VALUES[character] = Number(first) + index;
}

/** Parses tiles as players write them: `tileValues('123万 55筒 中中 ??')`. "?" is a hidden tile. */
export function tileValues(text: string): number[] {
  return text.split(' ').flatMap((group) => {
    // A group like "123万" has one suit for all its digits.
    const firstOfSuit = FIRST_OF_SUIT[group.at(-1)!];
    if (firstOfSuit) {
      const digits = [...group.slice(0, -1)];
      return digits.map((digit) => firstOfSuit + Number(digit) - 1);
    }

    // In all other groups, each character is a tile.
    return [...group].map((character) => OTHER_VALUES[character] ?? 0);
  });
}

export const tiles = (text: string): Tile[] => tileValues(text).map((value) => ({ value, flag: 0 }));

/** The reverse of `tileValues` for a single tile, for voices, messages and failed tests. */
export function tileName(value: number): string {
  if (!value) return '?';

  for (const [suit, firstOfSuit] of Object.entries(FIRST_OF_SUIT)) {
    const number = value - firstOfSuit + 1;
    if (number >= 1 && number <= 9) return `${number}${suit}`;
  }

  const character = Object.keys(OTHER_VALUES).find((name) => OTHER_VALUES[name] === value);
  return character ?? `花${value}`;
}
