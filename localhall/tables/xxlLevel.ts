import { mjxxl_hu_type } from '../../src/puzzles/elimination/rules/huTypes.ts';
import type { TableRows } from '../resources.ts';

const { HUN_YISE, PENGPENG_HU, QING_YISE, YI_TIAOLONG } = mjxxl_hu_type;

/**
 * For each floor of the elimination game's tower: the stamina it costs, the points to reach, the time limit in seconds
 * (0 for none), the coins it gives, and the winning patterns that the player has to complete.
 */
// biome-ignore format: a table
const FLOORS: readonly (readonly [consume: number, points: number, seconds: number, coins: number, ...types: number[]])[] = [
  [2, 100, 0, 500],
  [2, 300, 0, 600],
  [2, 0, 0, 800, HUN_YISE],
  [3, 500, 300, 1000],
  [3, 0, 0, 1200, QING_YISE],
  [3, 800, 300, 1500],
  [4, 600, 360, 2000, PENGPENG_HU],
  [4, 0, 0, 2200, YI_TIAOLONG],
  [4, 1500, 360, 2500],
  [5, 1500, 420, 5000, QING_YISE, PENGPENG_HU],
];

/** Describes the goals of a floor to the player. */
function describeGoals(points: number, seconds: number, handTypes: readonly number[]): string {
  const goals: string[] = [];
  if (points) goals.push(`得到${points}分`);
  if (handTypes.length) goals.push('胡出指定牌型');
  const timeLimit = seconds ? `${seconds / 60}分钟内` : '';
  return timeLimit + goals.join('，并');
}

const givesProps = (floor: number) => floor % 5 === 0;

/** The floors of the elimination game's tower. Every fifth floor also gives props. */
export const xxlLevel: TableRows<'xxlLevel'> = {
  id: 'level',
  rows: FLOORS.map(([consume, parameter1, time, coins, ...parameter2], index) => ({
    level: index + 1,
    consume,
    parameter1,
    parameter2,
    time,
    rewardItem: givesProps(index + 1) ? [2, 3028, 3030] : [2],
    rewardNum: givesProps(index + 1) ? [coins, 1, 1] : [coins],
    start_tips: describeGoals(parameter1, time, parameter2),
  })),
};
