/** Tile values of the 5 of bamboo and the 5 of dots. One tile of each is red. */
const [BAMBOO, DOTS] = [14, 36];
/** Flag of a red five. It may be combined with other flags. */
export const RED = 64;
/** Faces of the red fives, which no other tile has. */
const FACES: Record<number, number | undefined> = { [BAMBOO]: 58, [DOTS]: 59 };
export const RED_FACES: readonly number[] = [58, 59];

/** By how much a red five multiplies a win. */
export const RED_TIMES = 5;

export const isRedFive = (value: number, flag = 0): boolean => value in FACES && (flag & RED) > 0;

export const getShowPaiVal = (value: number, flag: number): number => (isRedFive(value, flag) ? FACES[value]! : value);

/** Returns the value of the tile with this face. */
export const valueOfFace = (face: number): number =>
  Number(Object.keys(FACES).find((value) => FACES[Number(value)] === face));
