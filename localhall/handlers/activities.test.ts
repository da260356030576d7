import { expect, test } from 'vitest';
import { SCENE_TYPE } from '../../src/core/constants/SCENE_TYPE.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { DAY } from '../days.ts';
import { HallServer } from '../HallServer.ts';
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

test('the plus next to coins opens an offer, then the shop, and the offer again after an hour', () => {
  const time = setClock(new VirtualClock());
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const countOffers = () => {
    const fields = { scene_id: SCENE_TYPE.MISSING_COINS };
    const reply = hall.handlers.getSceneActivities!({ hall, player, fields } as never);
    return (reply as { act_list: object[] }).act_list.length;
  };

  const counts = [countOffers(), countOffers()];
  time.advance(3_600_000);
  expect([...counts, countOffers()]).toEqual([1, 0, 1]);
});
