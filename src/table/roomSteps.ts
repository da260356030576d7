import { globalData } from '../core/state/GlobalData.ts';
import { matchArrivals, matchSteps } from './client/matchSteps.ts';
import { type Arrivals, isWatching, type mjClientBase } from './client/mjClientBase.ts';
import type { Steps } from './client/steps.ts';
import { isInStory, storySteps } from './client/storySteps.ts';
import { watchSteps } from './client/watchSteps.ts';
import { friendsArrivals, friendsSteps } from './friends/friendsSteps.ts';

/** Friends, tournaments and assistants are played at the same tables: what a game's steps and arrivals become here. */
export function roomSteps(steps: Steps<any>, arrivals: Arrivals): [steps: Steps<mjClientBase>, arrivals: Arrivals] {
  if (isWatching()) return [watchSteps(steps), arrivals];
  if (globalData.matchID > 0) return [matchSteps(steps), { ...arrivals, ...matchArrivals }];
  if (globalData.bfID > 0) {
    return [friendsSteps(steps), { ...arrivals, ...friendsArrivals }];
  }
  return [isInStory() ? storySteps(steps) : steps, arrivals];
}
