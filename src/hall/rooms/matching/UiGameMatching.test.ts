/*
 * Starts a whole client, opens the matching window by entering a room, and emits a back press. The
 * press must be marked as taken, and the client must then show the main form in the hall scene
 * without recorded problems.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { app } from '../../../engine/app.ts';
import { type BackPress, keys } from '../../../engine/keys.ts';
import { hub } from '../../../hub.ts';

const client = new WholeClient();
beforeAll(() => client.start());
afterAll(() => client.stop());

test('the back key cancels the search for players instead of leaving the game', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(1261);
  await client.seen('UiGameMatching');

  const press: BackPress = { taken: false };
  keys.back.emit(press);
  expect(press.taken).toBe(true);
  await client.seen('UiHallMain');
  expect([app.scene.name, client.problems]).toEqual(['hall', []]);
});
