import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';

/** What windows of the three tables are named by. */
export const TABLES = ['12xz', 'dbxl', 'sexz'];

/** Operations that only these tables have, or mean otherwise. */
export const CODE = {
  /** A flower is laid aside: by a touch on it, or by the button. */
  FLOWER: 207,
  FLOWER_BUTTON: 252,
  TREASURE: 253,
  /** The drawn tiles are turned over in the last phase: as a rule, with fewer than three, and the first time. */
  FLIP: 254,
  FLIP_ON: 255,
  FLIP_FEW: 256,
  FLIP_FIRST: 258,
  /** A win on tiles that were turned over. */
  WIN_ON_FLIP: 257,
  /** A win in anger: a card says how often it counts. */
  ANGER: 290,
  /** One of the last tiles is chosen. */
  FATE: 320,
} as const;

export const FLIPS: readonly number[] = [CODE.FLIP, CODE.FLIP_ON, CODE.FLIP_FEW, CODE.FLIP_FIRST];
/** Those with which a stage of the last phase begins. */
export const STAGES: readonly number[] = [CODE.FLIP_ON, CODE.FLIP_FIRST];
export const WINS: readonly number[] = [206, CODE.WIN_ON_FLIP, CODE.ANGER];

export const isFlower = (value: number): boolean => value >= 46 && value <= 53;
export const isTreasure = (value: number): boolean => value === 54 || value === 55;
/** What discarding a tile comes to: flowers and treasures are laid aside. */
export const discardCode = (value: number): number => {
  if (isFlower(value)) return CODE.FLOWER;
  return isTreasure(value) ? CODE.TREASURE : Opt_Enum_MJ.OPT_CHU_PAI;
};

/** Animals at one table, signs of the stars at another. */
export const isSign = (value: number): boolean => value >= 56 && value <= 67;
