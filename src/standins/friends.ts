/*
 * Runs three factories at first import and exports members of their results, so importers share
 * one instance of each.
 */
import { createDan } from '../services/dan/dan.ts';
import { createFriends } from '../services/friends/friends.ts';
import { createMatches } from '../services/match/matches.ts';

/** Until `boot.ts` creates and wakes them. */
export const { stateRoomService, stateRoomManger, fastEnterHelper } = createFriends();
export const { matchService, matchManager } = createMatches();
export const { danManager } = createDan();
