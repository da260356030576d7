/*
 * Tests what a new account receives: achievements, letters and the gift for the first days. The
 * tests call the handlers directly with a hall, a player and request fields, so no client
 * connection takes part. They share one hall, so each player is created under a different name. An
 * account's age is simulated by moving `register_time` back, not by a virtual clock.
 */
import { expect, test, vi } from 'vitest';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { HallServer } from '../HallServer.ts';
import type { Player } from '../Players.ts';
import { waitingAchievements } from './achievements.ts';
import { handlers as mails } from './mails.ts';
import { handlers as makeTen } from './makeTen.ts';
import { handlers as firstDays } from './userFirstDays.ts';

/**
 * In seconds, the unit of `register_time` and `send_time`.
 */
const DAY = 86_400;

const hall = new HallServer();

function lettersOf(player: Player): { send_time: number }[] {
  const fields = { page_info: { id: 0, limit: 50, asc: 0 } };
  return (mails.getMails as (call: object) => any)({ hall, player, fields }).data;
}

test('a new player has no achievements yet, and no letters older than the account', () => {
  const player = hall.players.createPlayer('guest', 'new');
  const letters = () => lettersOf(player);
  const first = letters().length;

  // The client requests the stamina after each login. The first time, the player also gets items for the make-ten game.
  (makeTen.getStamina as (call: object) => unknown)({ hall, player });
  // No achievement may be waiting even though the stamina request has just brought items.
  expect([waitingAchievements(player).achieve, first > 0]).toEqual([0, true]);
  expect(letters().every(({ send_time }) => send_time >= player.register_time)).toBe(true);
  // More letters arrive over time.
  player.register_time -= 2 * DAY;
  expect(letters().length).toBeGreaterThan(first);
});

test('expired letters are removed', () => {
  const player = hall.players.createPlayer('guest', 'old');
  player.register_time -= 33 * DAY;
  const sent = lettersOf(player).map(({ send_time }) => send_time - player.register_time);
  // The last letter in the list was sent 4 days after registration, so it is 33 − 4 = 29 days old.
  expect(sent.at(-1)).toBe(4 * DAY);
});

test.each([
  ['a plain gift for the first day opens no popup, because its window has already shown it', 1, 0],
  ['a multiplied gift for the first day opens a popup with everything that the player gets', 2, 1],
])('%s', (_, noob_reward_type, popupCount) => {
  const player = hall.players.createPlayer('guest', `gift ${noob_reward_type}`);
  player.story = 0;
  const push = vi.spyOn(hall, 'push');
  const fields = { step: 1, multiple: 1, noob_reward_type, window_flag: 0 };

  expect((firstDays.claimFirstDaysGift as (call: object) => unknown)({ hall, player, fields })).toEqual({});
  // Counts only the popup's message, so other messages pushed during the claim don't matter.
  expect(push.mock.calls.filter(([, message]) => message === Hall.rewardReceived)).toHaveLength(popupCount);
});
