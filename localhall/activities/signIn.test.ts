import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { HallServer } from '../HallServer.ts';
import { activities, kinds } from './signIn.ts';

const DAY = 86_400_000;

test('seven signed days stay complete for the rest of the seventh day, and the next day starts a new week', () => {
  const time = setClock(new VirtualClock(new Date(2026, 9, 1, 12).getTime()));
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const [activity] = activities;
  const { data, claim } = kinds[activity!.act_type]!;
  const signed = () => (data(player, activity!, { hall, fields: {} }) as { sign_days: number }).sign_days;
  const weeks = [1, 2, 3, 4, 5, 6, 7, 8].map(() => {
    const before = signed();
    claim!(hall, player, { act_id: activity!.act_id });
    const after = signed();
    time.advance(DAY);
    return [before, after];
  });
  expect(weeks).toEqual([...[0, 1, 2, 3, 4, 5, 6].map((days) => [days, days + 1]), [0, 1]]);
});
