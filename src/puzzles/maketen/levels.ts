import { D, rowsOf } from '../../core/config/D.ts';
import { GAME_ID } from '../../core/constants/GAME_ID.ts';
import { C10TTL_MODE } from '../../services/rooms/c10ttl.ts';
import type { SettlementRow } from '../shared/settlement.ts';
import { DEFAULT_EFFECTS, type PropEffects } from './rules/Combo.ts';
import { c10_condition_type } from './rules/conditions.ts';
import type { Plan } from './rules/Game.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    levelConfig: LevelRow;
    csclearanceConfig: FloorRow;
    ResetConfig: SettlementRow;
    itemeffectConfig: EffectRow;
  }
}

/** A mode of the make-ten game. */
export interface LevelRow extends Plan {
  id: number;
  gameId: number;
  /** A value of `C10TTL_MODE`. */
  levelId: number;
  levelName: string;
  /** The item that pays for a game, and how many it takes. */
  costId: number;
  costNum: number;
  /** A value of `C10TTL_NETWORK`. */
  netMode: number;
  /** 1 if props (helping items such as a hint) may be used. */
  Whethertouse?: number | null;
  /** How many times each prop (helping item) may be used in a game. */
  upperlimit?: Record<number, number> | null;
  /** Number of places in the ranking of this mode. */
  rankMax?: number | null;
  /** Items that can be brought into the endless game. */
  Usableprops?: number[] | null;
}

/** The effect of a prop tile, a tile of the endless game that has an effect when it is removed. */
interface EffectRow {
  id: number;
  /** How long the effect lasts, in seconds. */
  time: number;
  /** How many of these effects can be active at once, and how many more are kept for later use. */
  activation: number;
  maxStack: number;
}

/** A floor of the make-ten game's tower. */
interface FloorRow extends Plan {
  floor: number;
  gameId: number;
  levelId: number;
  /** The goals: each type of condition in `type` belongs to the number at the same index in `rate`. */
  type: number[];
  rate: number[];
  rewardItem: number[];
  rewardNum: number[];
}

/** Rows of `itemeffectConfig`. */
const [DOUBLE_ROW, DELAY_ROW] = [1, 2];

export function propEffects(): PropEffects {
  const { [DOUBLE_ROW]: double, [DELAY_ROW]: delay } = D.itemeffectConfig ?? {};
  return {
    doubleSeconds: double?.time ?? DEFAULT_EFFECTS.doubleSeconds,
    maxQueuedDoubles: double?.maxStack ?? DEFAULT_EFFECTS.maxQueuedDoubles,
    delaySeconds: delay?.time ?? DEFAULT_EFFECTS.delaySeconds,
    maxDelays: delay?.activation ?? DEFAULT_EFFECTS.maxDelays,
    maxSpareDelays: delay?.maxStack ?? DEFAULT_EFFECTS.maxSpareDelays,
  };
}

export const MAKE_TEN_GAME = GAME_ID.c10ttl;
/** The row of `levelConfig` for the endless game. It also names the pictures that explain the rules. */
export const ENDLESS_ROW = 8;
/** The row of `helpInfo` with the rules of the endless game. */
export const ENDLESS_HELP_ID = 8017;

export function levelOf(levelId: number): LevelRow | null {
  if (levelId === C10TTL_MODE.NONE) return null;
  return rowsOf(D.levelConfig).find((row) => row.gameId === MAKE_TEN_GAME && row.levelId === levelId) ?? null;
}

/** Returns how much stamina a game of this level costs. */
export const priceOf = (levelId: number): number => levelOf(levelId)?.costNum ?? 0;

export const floorCount = (): number => rowsOf(D.csclearanceConfig).length;

/** Returns the row of a tower floor. Floors above the last row use that row. */
export const floorOf = (floor: number): FloorRow | null =>
  floor > 0 ? (D.csclearanceConfig[Math.min(floor, floorCount())] ?? null) : null;

/** Returns the time limit of a tower floor in seconds; 0 if there is none. */
export function timeLimitOf(floor: number): number {
  const row = floorOf(floor);
  return row?.rate[row.type.indexOf(c10_condition_type.TIME)] ?? 0;
}
