import { afterAll, beforeAll, expect, test } from 'vitest';
import { answered } from '../../../testing/friendsRoom.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { mjDataBase } from '../client/mjDataBase.ts';

const client = new WholeClient();
beforeAll(() => client.start());
afterAll(() => client.stop());

test('nobody waits at a table of a tournament once it has its players', async () => {
  expect(await answered(client, hub.matchService.enrollMatchByMatchID(1))).toMatchObject({ ret: 1 });
  await client.until('a desk', () => globalData.deskID > 0);
  const before = client.time.now();
  await client.until('the first hand', () => (globalData.gameData as mjDataBase).currJu === 1);
  expect(client.time.now() - before).toBeLessThan(5000);
  await client.leaveTable();
});
