/** Tile values of the 5 of bamboo and the 5 of dots. One tile of each is red. */
const [BAMBOO, DOTS] = [14, 36];
/** Flag of a red five. It may be combined with other flags. */
export const RED_FIVE_FLAG = 64;
/** Faces of the red fives, which no other tile has. */
const RED_FIVE_FACES: Record<number, number | undefined> = { [BAMBOO]: 58, [DOTS]: 59 };
export const RED_FACES: readonly number[] = [58, 59];

/** By how much a red five multiplies a win. */
export const RED_FIVE_MULTIPLIER = 5;

export const isRedFive = (value: number, flag = 0): boolean => value in RED_FIVE_FACES && (flag & RED_FIVE_FLAG) > 0;

/** Returns the value whose face a tile shows. Red fives have faces of their own. */
export const getShowPaiVal = (value: number, flag: number): number =>
  isRedFive(value, flag) ? RED_FIVE_FACES[value]! : value;

/** Returns the tile value of the red five that has this face. */
export const valueOfFace = (face: number): number =>
  Number(Object.keys(RED_FIVE_FACES).find((value) => RED_FIVE_FACES[Number(value)] === face));
