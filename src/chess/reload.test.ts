import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { chooseMove } from '../../localhall/chess/ComputerPlayer.ts';
import { deskOf } from '../../localhall/Desk.ts';
import { Interruptions } from '../../testing/interruptions.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { tableClientOrNull } from '../core/state/openTable.ts';
import { hub } from '../hub.ts';
import { chinaxqClient } from './chinaxqClient.ts';
import { LAUNCH } from './messages.ts';

const ROOM = 1601;
const client = new WholeClient();
beforeAll(() => client.start());
afterEach(() => client.leaveTable());
afterAll(() => client.stop());

const table = () => tableClientOrNull(chinaxqClient)!;
const desk = () => deskOf(client.hall, client.hall.players.find(globalData.myUid)!)!.game as any;

test('an interruption changes nothing that a player of Chinese chess sees', async () => {
  const interruptions = new Interruptions(client, () => JSON.stringify([desk().game.position, desk().question?.type]));
  const waitForTurn = () => client.until('the player’s turn', () => table()?.canMove, 90);
  void hub.deskManager.checkAndEnterGameByRoomId(ROOM);
  await waitForTurn();

  for (let turn = 1; turn <= 6; turn++) {
    await interruptions.check(`in turn ${turn}`);
    const { position, color, choices } = desk().game;
    const { from, to } = chooseMove(position, color, choices);
    table().cmd_230(from, to);
    await client.until('the opponent’s turn', () => !table().canMove);
    await waitForTurn();
  }

  for (const request of [LAUNCH.regret, LAUNCH.draw]) {
    table().send_cmd_131(request);
    await client.until('the request', () => desk().question);
    // Stops the opponent from answering.
    desk().question!.stop();
    await interruptions.check(`while the opponent is asked (${request})`);
    await interruptions.check(`while the opponent is asked (${request})`);
    desk().answer(1 - globalData.mySite, false);
    await waitForTurn();
  }

  table().send_cmd_131(LAUNCH.resign);
  await client.seen('uiGamediss');
  await interruptions.checkResult();
  expect(interruptions.comparisons).toBeGreaterThan(8);
  expect(client.problems).toEqual([]);
});
