import { randomInt, shuffleArray } from '../../../core/tools/random.ts';
import type { Jackpot } from '../../../core/wire/hall/activities.ts';

const [EXTRA_TRY, EXTRA_PERCENTAGE] = [1, 2];
const JACKPOT_TYPES = [1, 2, 3, 4];
const MIN_TILES = 6;
/** Value of the tile that gives the player another try. */
const PLAY_AGAIN = 10;
/** Lowest value of the tiles that raise the jackpot. The value is the bonus in percent. */
export const FIRST_BONUS_VALUE = 50;

/**
 * Returns the values of the tiles in the jackpot game, in the order in which the player turns them over. The jackpot
 * that was won has three tiles, the last of which ends the game. All others have at most two.
 */
export function getMjValueByType(jackpot: Jackpot): number[] {
  const { reward_type: wonType, question_type: extraTileKind, question_value: extraPercentage } = jackpot;

  // Of the two tiles that each jackpot can have here, those of the won one are always shown, and others by chance.
  const shownTypes: number[] = [];
  const spareTypes: number[] = [];
  for (const type of [...JACKPOT_TYPES, ...JACKPOT_TYPES]) {
    const isShown = type === wonType || Math.random() < 0.5;
    if (isShown) shownTypes.push(type);
    else spareTypes.push(type);
  }

  // If there are too few, some of the others are shown after all.
  while (shownTypes.length < MIN_TILES) {
    const randomIndex = randomInt(0, spareTypes.length);
    shownTypes.push(...spareTypes.splice(randomIndex, 1));
  }

  const values = shuffleArray(shownTypes);
  if (extraTileKind === EXTRA_TRY) values.push(PLAY_AGAIN);
  if (extraTileKind === EXTRA_PERCENTAGE) values.splice(randomInt(0, values.length), 0, extraPercentage);

  // The third tile of the won jackpot ends the game.
  return [...values, wonType];
}
