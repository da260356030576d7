import { matchManager } from './matchManager.ts';
import { matchService } from './matchService.ts';

/** Creates the single instances for tournaments, in the order in which those with listeners must be started. */
export const createMatchServices = () => ({ matchService, matchManager });
