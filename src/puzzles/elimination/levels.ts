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

/** What both a mode and a floor of the tower lay down. */
interface Rules extends Plan {
  /** Points to reach; 0 for none. */
  parameter1?: number | null;
  /** Types of hands to declare. */
  parameter2?: readonly number[] | null;
  /** Seconds; 0 for as long as one likes. */
  time?: number | null;
  /** How often in one game, by prop, and how often for an advertisement. */
  itemIdNum?: Record<string, number> | null;
  adNum?: Record<string, number> | null;
  start_tips?: string | null;
  rewardItem?: readonly number[] | null;
  rewardNum?: readonly number[] | null;
}

/** A way to play. */
export interface ModelRow extends Rules {
  patternId: number;
  /** The item that a game costs, and how many of it. */
  costId: number;
  costNum: number;
  /** By points the seconds, by time the points to reach. */
  patternNum?: number | null;
  /** 1: tip, exchange and shuffle may be used. */
  Whethertouse?: number | null;
}

export interface FloorRow extends Partial<Rules> {
  level: number;
  consume: number;
}

export interface HuTypeRow {
  type: number;
  name: string;
  point: number;
  parameter?: number | null;
  /** How brightly the hand and the button shine: 1 to 3, 1 to 2. */
  areaLevel?: number | null;
  btnLevel?: number | null;
  /** The floor from which it counts. */
  unlock?: number | null;
  /** An example, and words for it. */
  modelTips?: readonly number[] | null;
  wordTips?: string | null;
}

export const GAME = GAME_ID.mjxxl;

/** Ways to play: the tower, for points, for time. */
export const mjxxl_model = { CLIMB: 71_001, SCORE: 71_002, TIME: 71_003 } as const;

const { CLIMB } = mjxxl_model;

/** Who is above the last floor plays by its rules. */
export const floorRow = (floor: number): FloorRow | undefined => D.xxlLevel[Math.min(floor, rowsOf(D.xxlLevel).length)];

/** An empty cell isn't in a floor's row, and these must not come from that of the whole tower. */
const NO_GOALS = { parameter1: 0, parameter2: null, time: 0, start_tips: null, seedType: null } as const;

/** What holds for a game; in the tower a floor's own rules come first. */
export function getLevelConfig(mode: number, floor: number): ModelRow | null {
  const model = rowsOf(D.xxlModel).findLast(({ patternId }) => patternId === mode);
  const own = mode === CLIMB ? floorRow(floor) : undefined;
  if (!model || !own) return model ?? null;
  return { ...model, ...NO_GOALS, ...own, costNum: own.consume };
}

/** Points to reach; 0 where only the clock counts. */
export const targetOf = (mode: number, { patternNum, parameter1 }: ModelRow): number =>
  (mode === CLIMB ? parameter1 : mode === mjxxl_model.TIME ? patternNum : 0) ?? 0;

/** Seconds that the game may take; 0 for as long as one likes. */
export const limitOf = (mode: number, { patternNum, time }: ModelRow): number =>
  (mode === CLIMB ? time : mode === mjxxl_model.SCORE ? patternNum : 0) ?? 0;

// ---- what a hand is worth

const rowsOfTypes = (types: readonly number[]): HuTypeRow[] =>
  types.map((type) => D.xxlType[type]).filter((row) => row !== undefined);

export const namesOfTypes = (types: readonly number[]): string[] => rowsOfTypes(types).map(({ name }) => name);

export const scoreOf = (types: readonly number[]): number =>
  rowsOfTypes(types).reduce((sum, { point, parameter }) => sum + point + (parameter ?? 0), 0);

export const lightOf = (types: readonly number[], part: 'areaLevel' | 'btnLevel'): number =>
  Math.max(1, ...rowsOfTypes(types).map((row) => row[part] ?? 1));

/** In the tower some types count only from a certain floor on. */
export const isUnlocked = (mode: number, floor: number) => (type: number) =>
  mode !== CLIMB || (D.xxlType[type]?.unlock ?? 0) <= floor;
