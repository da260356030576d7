import { expect, test } from 'vitest';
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
