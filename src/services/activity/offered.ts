import { covered } from '../../core/tools/covered.ts';

/**
 * Maximum time for finding an offer for a player who lacks something, in seconds. Slow connections may need this long.
 */
const PATIENCE = 15;

/** Covers the screen while the game looks for something to offer to the player. */
export const offered = <Found>(search: Promise<Found>): Promise<Found> => covered(search, PATIENCE);
