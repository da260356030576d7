import { randomInt, shuffleArray } from '../../../core/tools/random.ts';
import type { Jackpot } from '../../../core/wire/hall/activities.ts';

const JACKPOT_TYPES = [1, 2, 3, 4];
const MIN_TILES = 6;
const PLAY_AGAIN = 10;
/** Tile values from here on are percentages. */
export const FIRST_BONUS_VALUE = 50;

/**
 * Returns the values of the tiles in the order in which they are turned over. The last one is the third tile of the
 * jackpot that was won.
 */
export function getMjValueByType({ reward_type: wonType, question_type, question_value }: Jackpot): number[] {
  const shownTypes: number[] = [];
  const spareTypes: number[] = [];
  for (const row of [...JACKPOT_TYPES, ...JACKPOT_TYPES])
    (row === wonType || Math.random() < 0.5 ? shownTypes : spareTypes).push(row);
  while (shownTypes.length < MIN_TILES) shownTypes.push(...spareTypes.splice(randomInt(0, spareTypes.length), 1));
  const values = shuffleArray(shownTypes);
  if (question_type === 1) values.push(PLAY_AGAIN);
  if (question_type === 2) values.splice(randomInt(0, values.length), 0, question_value);
  return [...values, wonType];
}
