import { matchManager } from './matchManager.ts';
import { matchService } from './matchService.ts';

/** The single instances about tournaments, in the order in which those that listen are to be woken. */
export const createMatches = () => ({ matchService, matchManager });
