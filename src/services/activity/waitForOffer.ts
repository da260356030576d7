import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';

/**
 * Maximum time for finding an offer for a player who lacks something, in seconds. Slow connections may need this long.
 */
const SEARCH_SECONDS = 15;

/** Covers the screen while the game looks for something to offer to the player. */
export const waitForOffer = <Found>(search: Promise<Found>): Promise<Found> =>
  withWaitingOverlay(search, SEARCH_SECONDS);
