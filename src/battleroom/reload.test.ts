import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { InterruptedHand } from '../../testing/interruptedHand.ts';
import { visibleThings } from '../../testing/screen.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { tableClient } from '../core/state/openTable.ts';
import { hub } from '../hub.ts';
import { BattleClient } from './table/BattleClient.ts';

const client = new WholeClient();
beforeAll(() => client.start());
afterEach(() => client.leaveTable());
afterAll(() => client.stop());

/**
 * What is visible, but without the places of the tiles. They may change, because the server sends pungs and kongs
 * separately, and doesn't say which tiles the player has given away.
 */
function thingsWithoutTilePlaces(): string[] {
  const things = visibleThings().filter((thing) => !thing.includes('tiles/shadow'));
  return things.map((thing) => thing.replace(/(GameDesk\/tiles\/.*) at .*/, '$1')).sort();
}

test.each([0, 2])('battle room %i: an interruption changes nothing that the player sees', async (index) => {
  hub.deskManager.enter_bgbjgGame(hub.BattleRoomConfig.battleRoomInfo[index]!);
  await client.seen('uiActHZStart');
  tableClient(BattleClient).battleFlow.start(false);
  await new InterruptedHand(client, thingsWithoutTilePlaces).play();
  expect(client.problems).toEqual([]);
});
