import { covered } from '../../core/tools/covered.ts';

/** On a bad line it may take so many seconds to learn what a player can have who lacks something. */
const PATIENCE = 15;

/** Looks for what to offer him; he waits for it. */
export const offered = <Found>(search: Promise<Found>): Promise<Found> => covered(search, PATIENCE);
