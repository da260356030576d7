import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { InterruptedHand } from '../../testing/interruptedHand.ts';
import { thingsWithoutTilePlaces } from '../../testing/screen.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { tableClient } from '../core/state/openTable.ts';
import { hub } from '../hub.ts';
import { BattleClient } from './table/BattleClient.ts';

const client = new WholeClient();
beforeAll(() => client.start());
afterEach(() => client.leaveTable());
afterAll(() => client.stop());

// The places of the tiles may change, because the server sends pungs and kongs separately, and doesn't say which tiles the
// player has given away.
test.each([0, 2])('battle room %i: an interruption changes nothing that the player sees', async (index) => {
  hub.deskManager.enter_bgbjgGame(hub.BattleRoomConfig.battleRoomInfo[index]!);
  await client.seen('uiActHZStart');
  tableClient(BattleClient).battleFlow.start(false);
  await new InterruptedHand(client, thingsWithoutTilePlaces).play();
  expect(client.problems).toEqual([]);
});
