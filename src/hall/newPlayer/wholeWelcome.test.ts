/*
 * Runs the whole client against a simulated hall to check the order in which windows greet a new
 * player. Both tests share one client and build on each other: the second begins by closing the
 * gift that the first left open.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';

const client = new WholeClient();
const DAY = 86_400;

beforeAll(() => client.start());
afterAll(() => client.stop());

test('the gift for a new player’s second day appears only after the daily sign-in popup has been closed', async () => {
  await client.seen('uiActSignIn');

  // Registration moves back by 86,400 seconds, which makes today the player's second day.
  const player = client.hall.players.find(globalData.myUid)!;
  // The player has already seen the story and returns on the second day.
  Object.assign(player, { story: 12, register_time: player.register_time - DAY });
  client.line.cut();
  // A long wait shows that the gift is really held back by the popup and isn't just slow to
  // appear.
  await client.time.pass(10_000);
  expect(hub.uiManager.getUIVisible('UiNewGift')).toBe(false);
  hub.uiManager.HideFrm('uiActSignIn');
  await client.seen('UiNewGift');
});

test('a new player’s gift opens in front of the welcome window, which waits until it is closed', async () => {
  hub.uiManager.HideFrm('UiNewGift');
  client.hall.firstLogin(globalData.myUid);
  client.line.cut();
  await client.seen('UiNewGift');
  // Longer than the welcome countdown, which therefore must have paused behind the gift.
  await client.time.pass(10_000);
  expect(hub.uiManager.getUIVisible('UiNewPlayerGift')).toBe(true);
  hub.uiManager.HideFrm('UiNewGift');
  await client.until('the first table', () => hub.scenceManager.isInGamesceen(), 10);
});
