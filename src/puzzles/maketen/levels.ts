import { D, rowsOf } from '../../core/config/D.ts';
import { GAME_ID } from '../../core/constants/GAME_ID.ts';
import { C10TTL_MODE } from '../../services/rooms/c10ttl.ts';
import type { SettlementRow } from '../shared/settlement.ts';
import { EFFECTS, type PropEffects } from './rules/Combo.ts';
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

/** A way to play. */
export interface LevelRow extends Plan {
  id: number;
  gameId: number;
  /** Of `C10TTL_MODE`. */
  levelId: number;
  levelName: string;
  /** The item that a game costs, and how many of it. */
  costId: number;
  costNum: number;
  /** Of `C10TTL_NETWORK`. */
  netMode: number;
  /** 1: props may be used. */
  Whethertouse?: number | null;
  /** How often in one game, by prop. */
  upperlimit?: Record<number, number> | null;
  /** Places in its ranking. */
  rankMax?: number | null;
  /** Items that can be brought into a game against others. */
  Usableprops?: number[] | null;
}

/** What a prop tile does. */
export interface EffectRow {
  id: number;
  /** Seconds. */
  time: number;
  /** How many work at once, and how many more are kept. */
  activation: number;
  maxStack: number;
}

/** A floor of the tower. */
export interface FloorRow extends Plan {
  floor: number;
  gameId: number;
  levelId: number;
  /** What has to be done, pairwise: a kind of condition and its number. */
  type: number[];
  rate: number[];
  rewardItem: number[];
  rewardNum: number[];
}

/** Rows of `itemeffectConfig`. */
const [DOUBLE, DELAY] = [1, 2];

export function propEffects(): PropEffects {
  const { [DOUBLE]: double, [DELAY]: delay } = D.itemeffectConfig ?? {};
  return {
    double: double?.time ?? EFFECTS.double,
    mostDoubles: double?.maxStack ?? EFFECTS.mostDoubles,
    delay: delay?.time ?? EFFECTS.delay,
    mostDelays: delay?.activation ?? EFFECTS.mostDelays,
    mostSpare: delay?.maxStack ?? EFFECTS.mostSpare,
  };
}

export const GAME = GAME_ID.c10ttl;
/** The endless game's row of `levelConfig`, which also explains it in pictures. */
export const ENDLESS_ROW = 8;

export function levelOf(levelId: number): LevelRow | null {
  if (levelId === C10TTL_MODE.NONE) return null;
  return rowsOf(D.levelConfig).find((row) => row.gameId === GAME && row.levelId === levelId) ?? null;
}

/** What a game takes. */
export const costOf = (levelId: number): number => levelOf(levelId)?.costNum ?? 0;

export const floorCount = (): number => rowsOf(D.csclearanceConfig).length;

/** Who is above the last floor plays that one. */
export const floorOf = (floor: number): FloorRow | null =>
  floor > 0 ? (D.csclearanceConfig[Math.min(floor, floorCount())] ?? null) : null;

/** Seconds in which a floor has to be cleared; 0 for as long as one likes. */
export function limitOf(floor: number): number {
  const row = floorOf(floor);
  return row?.rate[row.type.indexOf(c10_condition_type.TIME)] ?? 0;
}
