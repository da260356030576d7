import { D, rowsOf } from '../../core/config/D.ts';
import { GAME_ID } from '../../core/constants/GAME_ID.ts';
import type { RankReward } from '../shared/dans.ts';
import type { SettlementRow } from '../shared/settlement.ts';
import type { Plan } from './rules/deal.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    xxlModel: ModelRow;
    xxlLevel: FloorRow;
    xxlItem: { id: number; shopId: number };
    xxlType: HuTypeRow;
    xxlRank: RankReward;
    xxlRanktime: SettlementRow;
  }
}

/** Rules that game modes as well as single floors of the tower can set. */
interface Rules extends Plan {
  /** Target score of a tower floor; 0 if there is none. */
  parameter1?: number | null;
  /** Hand types (patterns such as "all triplets") that the player has to declare on a tower floor. */
  parameter2?: readonly number[] | null;
  /** Time limit of a tower floor in seconds; 0 for none. */
  time?: number | null;
  /**
   * How many times each prop (helping item) may be used in a game, and how many times in return for an advertisement.
   * For undo, any number above 0 means no limit.
   */
  itemIdNum?: Record<string, number> | null;
  adNum?: Record<string, number> | null;
  start_tips?: string | null;
  rewardItem?: readonly number[] | null;
  rewardNum?: readonly number[] | null;
}

/** The rules of a game mode. */
export interface ModelRow extends Rules {
  patternId: number;
  /** The item that pays for a game, and how many it takes. */
  costId: number;
  costNum: number;
  /** In score mode the time limit in seconds, in time mode the points to reach. */
  patternNum?: number | null;
  /** 1 if the props (helping items) for a hint, an exchange and a shuffle may be used. */
  Whethertouse?: number | null;
}

interface FloorRow extends Partial<Rules> {
  level: number;
  consume: number;
}

interface HuTypeRow {
  type: number;
  name: string;
  point: number;
  parameter?: number | null;
  /**
   * Selects the glow color of the hand (`areaLevel`, from 1 to 3) and how strongly its button pulses (`btnLevel`, 1 or
   * 2).
   */
  areaLevel?: number | null;
  btnLevel?: number | null;
  /** The first floor of the tower on which the hand type counts. */
  unlock?: number | null;
  /** Tiles that show an example of the hand type, and its description. */
  modelTips?: readonly number[] | null;
  wordTips?: string | null;
}

export const ELIMINATION_GAME = GAME_ID.mjxxl;

/** Game modes: climbing the tower, scoring points within a time limit, and reaching a score as fast as possible. */
export const mjxxl_model = { CLIMB: 71_001, SCORE: 71_002, TIME: 71_003 } as const;

const { CLIMB } = mjxxl_model;

/** Returns the rules of a tower floor. Floors above the last one use the rules of the last one. */
export const floorRow = (floor: number): FloorRow | undefined => D.xxlLevel[Math.min(floor, rowsOf(D.xxlLevel).length)];

/** Values for rules that a tower floor leaves out. Without them, the values for the whole tower would apply. */
const NO_GOALS = { parameter1: 0, parameter2: null, time: 0, start_tips: null, seedType: null } as const;

/** Returns the rules of a game. In the tower, the rules of the floor take precedence. */
export function getLevelConfig(mode: number, floor: number): ModelRow | null {
  const model = rowsOf(D.xxlModel).findLast(({ patternId }) => patternId === mode);
  const floorRules = mode === CLIMB ? floorRow(floor) : undefined;
  if (!model || !floorRules) return model ?? null;
  return { ...model, ...NO_GOALS, ...floorRules, costNum: floorRules.consume };
}

/** Returns the points to reach; 0 if there is no target. */
export function targetScoreOf(mode: number, { patternNum, parameter1 }: ModelRow): number {
  if (mode === CLIMB) return parameter1 ?? 0;
  return mode === mjxxl_model.TIME ? (patternNum ?? 0) : 0;
}

/** Returns the time limit in seconds; 0 for none. */
export function timeLimitOf(mode: number, { patternNum, time }: ModelRow): number {
  if (mode === CLIMB) return time ?? 0;
  return mode === mjxxl_model.SCORE ? (patternNum ?? 0) : 0;
}

// ---- score of a hand

const rowsOfTypes = (types: readonly number[]): HuTypeRow[] =>
  types.map((type) => D.xxlType[type]).filter((row) => row !== undefined);

export const namesOfTypes = (types: readonly number[]): string[] => rowsOfTypes(types).map(({ name }) => name);

export const scoreOfTypes = (types: readonly number[]): number =>
  rowsOfTypes(types).reduce((sum, { point, parameter }) => sum + point + (parameter ?? 0), 0);

/** Returns the highest level of an effect that any of these hand types has. */
export const effectLevelOf = (types: readonly number[], effect: 'areaLevel' | 'btnLevel'): number =>
  Math.max(1, ...rowsOfTypes(types).map((row) => row[effect] ?? 1));

/** Whether a hand type counts. In the tower, some types only count from a certain floor on. */
export function isTypeUnlocked(type: number, mode: number, floor: number): boolean {
  const firstFloor = D.xxlType[type]?.unlock ?? 0;
  return mode !== CLIMB || floor >= firstFloor;
}
