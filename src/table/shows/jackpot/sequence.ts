import { randomInt, shuffleArray } from '../../../core/tools/random.ts';

/** What the server tells of a jackpot that somebody has won. */
export interface Jackpot {
  /** Which of the four, from 1. */
  reward_type: number;
  /** What lies in each of them. */
  reward_pool_gold: number[];
  /** What was won. */
  prop_num: number;
  /** 1: a tile that says "once more"; 2: one that adds `question_value` percent. */
  question_type: number;
  question_value: number;
}

const ROWS = [1, 2, 3, 4];
const LEAST = 6;
const AGAIN = 10;
/** A value from here on is a percentage. */
export const BONUS = 50;

/** The values that the tiles turn out to have, one after the other: the jackpot's own comes up last, for the third time. */
export function getMjValueByType({ reward_type: won, question_type, question_value }: Jackpot): number[] {
  const drawn: number[] = [];
  const spare: number[] = [];
  for (const row of [...ROWS, ...ROWS]) (row === won || Math.random() < 0.5 ? drawn : spare).push(row);
  while (drawn.length < LEAST) drawn.push(...spare.splice(randomInt(0, spare.length), 1));
  const values = shuffleArray(drawn);
  if (question_type === 1) values.push(AGAIN);
  if (question_type === 2) values.splice(randomInt(0, values.length), 0, question_value);
  return [...values, won];
}
