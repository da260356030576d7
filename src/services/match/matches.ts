import { matchManager } from './matchManager.ts';
import { matchService } from './matchService.ts';

/** Creates the services for tournaments, in the order in which they must be started. */
export const createMatchServices = () => ({ matchService, matchManager });
