/*
 * Takes the whole client into the first battle room and follows the signs of the other three seats
 * through both rounds of choosing. `signs` reads the seat marks afresh on each call, so it serves
 * the immediate check as well as the wait.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { WholeClient } from '../../testing/wholeClient.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { tableClient, tableData } from '../core/state/openTable.ts';
import { hub } from '../hub.ts';
import { BattleClient } from './table/BattleClient.ts';
import { battleData } from './table/battleData.ts';
import { SEATS } from './table/tableMessages.ts';

const client = new WholeClient();

beforeAll(() => client.start());
afterAll(() => client.stop());

test('a player who is still choosing sees which of the others have already chosen', async () => {
  hub.deskManager.enter_bgbjgGame(hub.BattleRoomConfig.battleRoomInfo[0]!);
  await client.seen('uiActHZStart');
  tableClient(BattleClient).battleFlow.start(false);

  const signs = () => {
    const others = SEATS.filter((seat) => seat !== globalData.mySite);
    return others.map((seat) => tableData(battleData).seatMarks(seat).sign);
  };

  // First, the players choose tiles to exchange, then a suit to give up.
  for (const name of ['UiGamexuezhuansz', 'UiGamexuezdingq'] as const) {
    await client.seen(name);
    // In the second round, this also shows that the signs went back to 'choosing', because the
    // first round ended with all three at 'ready'.
    expect(signs()).toEqual(['choosing', 'choosing', 'choosing']);
    await client.until('the choices of the others', () => signs().every((sign) => sign === 'ready'), 10);
  }
});
