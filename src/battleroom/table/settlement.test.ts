import { afterAll, beforeAll, expect, test } from 'vitest';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { BattleClient } from './BattleClient.ts';
import type { battleData } from './battleData.ts';

const client = new WholeClient();
const { time, line, problems } = client;

beforeAll(() => client.start());
afterAll(() => client.stop());

test('the list of what was won and paid comes to what the hand has brought, though the line was cut', async () => {
  const balance = () => hub.userBagManager.getMySongJingCount();
  const before = balance();
  hub.deskManager.enter_bgbjgGame(hub.BattleRoomConfig.battleRoomInfo[0]!);
  await client.seen('uiActHZStart');
  const table = globalData.gameClient as BattleClient;
  table.between.start(false);
  const data = table.data as battleData;
  await client.until('some coins', () => data.Score_details.flat().length, 300);
  table.cmd_506(1);
  line.cut('/tt');
  await client.seen('uiGamebgbjgdiss', 1500);
  const own = data.Score_details[globalData.mySite] ?? [];
  expect(own.length).toBeGreaterThan(0);
  expect(own.reduce((sum, { score }) => sum + score, 0)).toBe(balance() - before);
  await time.pass(5000);
  expect(problems).toEqual([]);
});
