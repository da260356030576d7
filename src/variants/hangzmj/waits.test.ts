/*
 * Plays a hand in a whole client, then feeds it discards from another seat to check when the list
 * of awaited tiles is available.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient } from '../../core/state/openTable.ts';
import { hub } from '../../hub.ts';
import { tiles, tileValues } from '../../table/board/notation.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import { messages } from './messages.ts';

const client = new WholeClient();
beforeAll(() => client.start());
afterAll(() => client.stop());

test('while a wild tile that another player has discarded restricts the player, they see no list of awaited tiles', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(1031);
  await client.until('the hand', () => (client.desk?.game as any)?.hand.hasBegun, 90);
  await client.time.pass(3000);

  const table = tableClient(mjClientBase);
  const game = client.desk!.game as any;
  // Otherwise, the bots would go on playing.
  game.stop();
  const { mySite } = globalData;
  const other = (mySite + 1) % 4;
  const [wild] = table.board.wild as [number];
  // Only one value is wild, so at least one of these two winds is ordinary.
  const ordinary = tileValues('南北').find((value) => value !== wild)!;

  // The client and the simulated game keep separate boards, so both get the same ready hand, which
  // waits for the 5 of bamboos.
  for (const board of [table.board, game.hand.board])
    Object.assign(board.seats[mySite], { hand: tiles('123456789万 东东 46条'), drawn: [] });
  game.sendReadyOptions(mySite);

  const isListAvailable = () => hub.uiManager.getUIVisible('uiGameting');
  const isAvailableAfterDiscard = async (paiVal: number) => {
    table.board.seats[other]!.drawn = tiles('?');
    // The simulated game uses null where the client's `bindingSeat` uses -1.
    game.hand.bindingSeat = paiVal === wild ? other : null;
    table.receiveMessage(messages.OPT_CHU_PAI, { pSite: other, paiArr: [{ paiVal, paiflg: 0, paiOwner: other }] });
    await client.time.pass(4000);
    return isListAvailable();
  };

  await client.until('the list', isListAvailable);
  expect(await isAvailableAfterDiscard(wild)).toBe(false);
  // Must follow the wild discard: only an ordinary discard from the same seat lifts the
  // restriction.
  expect(await isAvailableAfterDiscard(ordinary)).toBe(true);
});
