import { globalData } from '../core/state/GlobalData.ts';
import { matchArrivalHandlers, matchSteps } from './client/matchSteps.ts';
import { type ArrivalHandlers, isWatching, type mjClientBase } from './client/mjClientBase.ts';
import type { Steps } from './client/steps.ts';
import { isInStory, storySteps } from './client/storySteps.ts';
import { watchSteps } from './client/watchSteps.ts';
import { friendsArrivalHandlers, friendsSteps } from './friends/friendsSteps.ts';

/**
 * Adapts a game's steps, and its handlers for arriving messages, to the kind of table: friend room, tournament, story
 * for new players, or watched table.
 */
export function roomSteps(
  steps: Steps<any>,
  arrivals: ArrivalHandlers,
): [steps: Steps<mjClientBase>, arrivals: ArrivalHandlers] {
  if (isWatching()) return [watchSteps(steps), arrivals];

  const isTournament = globalData.matchID > 0;
  if (isTournament) return [matchSteps(steps), { ...arrivals, ...matchArrivalHandlers }];

  const isFriendRoom = globalData.bfID > 0;
  if (isFriendRoom) return [friendsSteps(steps), { ...arrivals, ...friendsArrivalHandlers }];

  return [isInStory() ? storySteps(steps) : steps, arrivals];
}
