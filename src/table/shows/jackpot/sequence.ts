import { randomInt, shuffleArray } from '../../../core/tools/random.ts';
import type { Jackpot } from '../../../core/wire/hall/activities.ts';

const [EXTRA_TRY, EXTRA_PERCENTAGE] = [1, 2];
const JACKPOT_TYPES = [1, 2, 3, 4];
const MIN_TILES = 6;
/** Tile value that stands for "once more". */
const PLAY_AGAIN = 10;
/** Tile values from here on are percentages. */
export const FIRST_BONUS_VALUE = 50;

/**
 * Returns the values of the tiles in the order in which they are turned over. Every jackpot has at most two tiles among
 * them, except for the one that was won: its third tile comes last.
 */
export function getMjValueByType({ reward_type: wonType, question_type, question_value }: Jackpot): number[] {
  const shownTypes: number[] = [];
  const spareTypes: number[] = [];
  for (const type of [...JACKPOT_TYPES, ...JACKPOT_TYPES]) {
    const isShown = type === wonType || Math.random() < 0.5;
    if (isShown) shownTypes.push(type);
    else spareTypes.push(type);
  }
  while (shownTypes.length < MIN_TILES) shownTypes.push(...spareTypes.splice(randomInt(0, spareTypes.length), 1));
  const values = shuffleArray(shownTypes);
  if (question_type === EXTRA_TRY) values.push(PLAY_AGAIN);
  if (question_type === EXTRA_PERCENTAGE) values.splice(randomInt(0, values.length), 0, question_value);
  return [...values, wonType];
}
