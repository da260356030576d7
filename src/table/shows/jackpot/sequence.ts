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
  const values = shuffleArray(drawJackpotTypes(wonType));

  // There may be one more tile. If it gives another try, it comes right before the last tile. If it raises the jackpot,
  // it comes anywhere before.
  if (extraTileKind === EXTRA_TRY) values.push(PLAY_AGAIN);
  if (extraTileKind === EXTRA_PERCENTAGE) {
    const randomIndex = randomInt(0, values.length);
    values.splice(randomIndex, 0, extraPercentage);
  }

  // The third tile of the won jackpot ends the game.
  return [...values, wonType];
}

/**
 * Draws the jackpots that the tiles before the last one stand for: the won jackpot twice, and each of the others at most
 * twice.
 */
function drawJackpotTypes(wonType: number): number[] {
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
    const [addedType] = spareTypes.splice(randomIndex, 1);
    shownTypes.push(addedType!);
  }

  return shownTypes;
}
