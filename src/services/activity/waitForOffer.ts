import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';

/**
 * Maximum time for which the screen is covered during the search for an offer, in seconds. Slow connections may need
 * this long.
 */
const SEARCH_SECONDS = 15;

/** Covers the screen while the client looks for an offer to a player who lacks coins or items. */
export const waitForOffer = <Found>(search: Promise<Found>): Promise<Found> =>
  withWaitingOverlay(search, SEARCH_SECONDS);
