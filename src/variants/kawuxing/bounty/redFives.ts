/** Of bamboo and dots one five each is red. */
const [BAMBOO, DOTS] = [14, 36];
/** The flag that says so; others may come with it. */
export const RED = 64;
/** Their faces, which no other tile has. */
const FACES: Record<number, number | undefined> = { [BAMBOO]: 58, [DOTS]: 59 };
export const RED_FACES: readonly number[] = [58, 59];

/** What a red one counts. */
export const RED_TIMES = 5;

export const isRedFive = (value: number, flag = 0): boolean => value in FACES && (flag & RED) > 0;

export const getShowPaiVal = (value: number, flag: number): number => (isRedFive(value, flag) ? FACES[value]! : value);

/** The value of a tile with this face. */
export const valueOfFace = (face: number): number =>
  Number(Object.keys(FACES).find((value) => FACES[Number(value)] === face));
