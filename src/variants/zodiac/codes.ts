import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';

/** Short names of the three tables (十二生肖, 多宝血流, 十二星座), which are part of the names of their windows. */
export const TABLE_KEYS = ['12xz', 'dbxl', 'sexz'];

/** Operations that only these tables have, or that mean something else at other tables. */
export const CODE = {
  /** Sets a flower aside, by tapping it or with the button. */
  FLOWER: 207,
  FLOWER_BUTTON: 252,
  TREASURE: 253,
  /**
   * In the last phase of a hand, players who have already won turn over the tiles that they draw. `FLIP_FIRST` is a
   * player's first time, `FLIP_ON` begins a later stage, and `FLIP_FEW` means fewer than three tiles.
   */
  FLIP: 254,
  FLIP_ON: 255,
  FLIP_FEW: 256,
  FLIP_FIRST: 258,
  /** A win on tiles that were turned over. */
  WIN_ON_FLIP: 257,
  /** A win in anger. Players get angry when they pay a lot, and can then turn over a card that multiplies a win. */
  ANGER: 290,
  /** A player chooses which of the last tiles in the wall they draw. The tiles lie face down. */
  FATE: 320,
} as const;

export const FLIP_CODES: readonly number[] = [CODE.FLIP, CODE.FLIP_ON, CODE.FLIP_FEW, CODE.FLIP_FIRST];
/**
 * Operations with which a stage of the last phase begins. In this phase, players who have already won turn over the
 * tiles that they draw.
 */
export const STAGE_CODES: readonly number[] = [CODE.FLIP_ON, CODE.FLIP_FIRST];
export const WIN_CODES: readonly number[] = [Opt_Enum_MJ.OPT_HU, CODE.WIN_ON_FLIP, CODE.ANGER];

export const isFlower = (value: number): boolean => value >= 46 && value <= 53;
export const isTreasure = (value: number): boolean => value === 54 || value === 55;
/** Returns the operation for a discarded tile: flowers and treasures are set aside instead. */
export const discardCode = (value: number): number => {
  if (isFlower(value)) return CODE.FLOWER;
  return isTreasure(value) ? CODE.TREASURE : Opt_Enum_MJ.OPT_CHU_PAI;
};

/** Whether the tile shows an animal or, at another table, a star sign. */
export const isSign = (value: number): boolean => value >= 56 && value <= 67;
