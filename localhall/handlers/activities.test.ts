/*
 * Calls the activity handlers directly on a fresh hall and moves a virtual clock between the
 * calls, to see how the end times and the pause after an offer react to it.
 */
import { expect, test } from 'vitest';
import { SCENE_TYPE } from '../../src/core/constants/SCENE_TYPE.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { DAY } from '../days.ts';
import { HallServer } from '../HallServer.ts';
import { COINS } from '../items.ts';
import { activities } from './activities.ts';

test('an activity doesn’t end later each time the player looks at it', () => {
  const time = setClock(new VirtualClock(new Date(2026, 9, 5, 12).getTime()));
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const endTimes = () =>
    activities.map(({ act_id }) => {
      const detail = hall.handlers.getActivityDetail!({ hall, player, fields: { act_id } } as never);
      return (detail as { act_time2?: number }).act_time2;
    });

  const before = endTimes();
  time.advance(1000 * DAY);
  expect(endTimes()).toEqual(before);
});

test('a player who lacks coins for a room sees one offer, then the shop, and an offer again after an hour', () => {
  const time = setClock(new VirtualClock());
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  // Both the discounted pack and the cheap coins are possible offers, but the player can't pay for the cheap coins.
  Object.assign(player.user, { gold_bean: 9000, holy_bean: 10 });
  // Counting has a side effect: when an offer without a reward is listed, its time is stored for
  // this scene, so a second call at the same time lists none.
  const countOffers = () => {
    const fields = {
      scene_id: SCENE_TYPE.TOO_POOR_FOR_ROOM,
      parameters: { prop_id: String(COINS), prop_num: '49000' },
    };
    const reply = hall.handlers.getSceneActivities!({ hall, player, fields } as never);
    return (reply as { act_list: object[] }).act_list.length;
  };

  const counts = [countOffers(), countOffers()];
  // This is exactly the pause of 3600 seconds. Offers are held back only while less than that has
  // passed, so the next call lists one again.
  time.advance(3_600_000);
  expect([...counts, countOffers()]).toEqual([1, 0, 1]);
});
