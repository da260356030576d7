/*
 * Builds an object holding the two shared tournament services, `matchService` and `matchManager`.
 */
import { matchManager } from './matchManager.ts';
import { matchService } from './matchService.ts';

export const createMatchServices = () => ({ matchService, matchManager });
