/*
 * Checks through the hall's claim handler that multiplying a prize uses it up.
 */
import { expect, test } from 'vitest';
import { ClaimType } from '../../src/hall/activities/minigames/wheels/lottery.ts';
import { HallServer } from '../HallServer.ts';

test('players can multiply an extra reward of the prize wheel, but only once', () => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const claim = (fields: object) =>
    hall.handlers.claimActivityReward!({ hall, player, fields: { act_id: 2072, ...fields } } as never);

  // The month's first spin makes the extra reward for one spin claimable.
  claim({ reward_type: ClaimType.SPIN });
  const extraReward = { prop_id: 2, prop_num: 2000 };
  expect(claim({ reward_type: ClaimType.STEP, total_receive: 1 })).toMatchObject({ reward_new: [extraReward] });
  // The prize is tripled, but the player already holds 2000, so only 2 × 2000 is added.
  const addition = { prop_id: 2, prop_num: 4000 };
  expect(claim({ reward_type: ClaimType.AGAIN })).toMatchObject({ reward_new: [addition] });
  expect(claim({ reward_type: ClaimType.AGAIN })).toMatchObject({ err_id: expect.any(Number) });
});
