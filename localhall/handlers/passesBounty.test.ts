/*
 * Tests two rules of the bounty pass: when the progress of its tasks starts again, and when the
 * red dot for level rewards goes out. The first test moves a virtual clock past the ends of a day,
 * a season and a week. The second sets the player's level directly and then claims through the
 * handler.
 */
import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { Track } from '../../src/hall/activities/passes/track/levels.ts';
import { trackRedDot } from '../../testing/pushedDot.ts';
import { HallServer } from '../HallServer.ts';
import { resetDots } from '../redDots.ts';
import { Bountyreward } from '../tables/Bountyreward.ts';
import { TaskRequirement } from '../taskRequirement.ts';
import { recordProgress, stateOf, TaskType, tasksIn } from '../taskStates.ts';
import { handlers, sendBountyDots } from './passesBounty.ts';

const DAY = 86_400_000;

test('bounty pass tasks restart with each day, week and season', () => {
  // A Thursday, two days before the season ends.
  const time = setClock(new VirtualClock(new Date(2026, 9, 29, 12).getTime()));
  const player = new HallServer().players.createPlayer('guest', 'a');
  const handsProgress = () =>
    [TaskType.BOUNTY_DAY, TaskType.BOUNTY_WEEK, TaskType.BOUNTY_SEASON].map((type) => {
      const hands = tasksIn(type).find(({ requirement }) => requirement === TaskRequirement.hands)!;
      return stateOf(player, hands).progress;
    });
  recordProgress(player, { [TaskRequirement.hands]: 2 });

  const days = [handsProgress()];
  // Leads to Friday, October 30, then Sunday, November 1, then Monday, November 2. The month ends
  // before the week does, so the season's tasks restart one step earlier than the weekly ones.
  for (const dayCount of [1, 2, 1]) {
    time.advance(dayCount * DAY);
    days.push(handsProgress());
  }

  expect(days).toEqual([
    [2, 2, 2],
    [0, 2, 2],
    [0, 2, 0],
    [0, 0, 0],
  ]);
});

test('the red dot for levels of the bounty pass disappears once all rewards are claimed, though some levels give none', () => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const dot = trackRedDot(hall, 'reward');
  const request = (name: 'getBountyPass' | 'claimBountyRewards', fields: object): any =>
    (handlers[name] as any)({ hall, player, fields });

  // Creates the saved state of the pass. `Object.assign` needs it as its target and would throw on
  // undefined.
  request('getBountyPass', {});
  Object.assign(player.more.bountyPass as object, { user_lv: 7, isBought: true });
  resetDots(hall, player);
  sendBountyDots(hall, player);

  const reachedLevels = Bountyreward.rows.filter(({ bounty_lv }) => bounty_lv <= 7);
  const paidRewards = reachedLevels.filter(({ high_gift }) => high_gift);
  expect(paidRewards.length).toBeLessThan(reachedLevels.length);
  // One free reward for each reached level, plus the paid rewards that exist. A missing gift
  // counts as claimed, so it adds nothing.
  expect(dot()).toBe(reachedLevels.length + paidRewards.length);
  request('claimBountyRewards', { reward_type: Track.BOTH, reward_id: reachedLevels.map(({ id }) => id) });
  expect(dot()).toBe(0);
});
