import { expect, test } from 'vitest';
import { HallServer } from '../HallServer.ts';
import type { Player } from '../Players.ts';
import { waitingAchievements } from './achievements.ts';
import { handlers as mails } from './mails.ts';

const DAY = 86_400;

const hall = new HallServer();

function lettersOf(player: Player): { send_time: number }[] {
  const fields = { page_info: { id: 0, limit: 50, asc: 0 } };
  return (mails[106002] as (call: object) => any)({ hall, player, fields }).data;
}

test('a newcomer has achieved nothing yet, and no letter is older than he', () => {
  const player = hall.players.make('guest', 'new');
  const letters = () => lettersOf(player);
  const first = letters().length;
  expect([waitingAchievements(player).achieve, first > 0]).toEqual([0, true]);
  expect(letters().every(({ send_time }) => send_time >= player.register_time)).toBe(true);
  // More come with the days.
  player.register_time -= 2 * DAY;
  expect(letters().length).toBeGreaterThan(first);
});

test('letters go when their time is over', () => {
  const player = hall.players.make('guest', 'old');
  player.register_time -= 33 * DAY;
  const sent = lettersOf(player).map(({ send_time }) => send_time - player.register_time);
  expect(sent.at(-1)).toBe(4 * DAY);
});
