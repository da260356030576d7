/*
 * Checks that a failed request for a seat cancels its own wait, so that it can't cut short the
 * wait of the next request. The virtual clock starts the second request 10 s after the first.
 */
import { expect, test, vi } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import { StoryGuideHelper } from './StoryGuideHelper.ts';

test('in the new players’ story, each request for a seat waits 15 s for the table before the client signs in again, even if an earlier one has failed', async () => {
  const time = setClock(new VirtualClock());
  const hall = new FakeHall({ startStoryHand: { ret: 0 }, setStoryStep: { ret: 1 } });
  const signInAgain = vi.fn();
  Object.assign(hub, {
    netHelper: { close: signInAgain },
    activityService: { reportActionDone: async () => null },
  });

  const story = new StoryGuideHelper();
  void story.startCanju();
  await time.pass(10_000);

  hall.replies.startStoryHand = { ret: 1 };
  void story.startCanju();
  // This is 24 s after the first request but only 14 s after the second. A leftover first timer
  // would have fired at 15 s.
  await time.pass(14_000);
  expect(signInAgain).not.toHaveBeenCalled();
  await time.pass(2000);
  expect(signInAgain).toHaveBeenCalledTimes(1);
});
