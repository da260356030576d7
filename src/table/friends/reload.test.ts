/*
 * Takes a whole client through the life of a friend room, from the empty room to the vote that
 * ends it, and interrupts it at each stage to check that the player still sees the same. The
 * stages build on each other, so their order can't change. The client is started once for the
 * file, and leaves the table after each test.
 */
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { findDesk } from '../../../localhall/Desk.ts';
import { advanceUntilDone, createFriendRoom, inviteBots } from '../../../testing/friendsRoom.ts';
import { Interruptions } from '../../../testing/interruptions.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableClient } from '../../core/state/openTable.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { mjClientBase } from '../client/mjClientBase.ts';

const GAME = 1066;
const client = new WholeClient();
beforeAll(() => client.start());
afterEach(() => client.leaveTable());
afterAll(() => client.stop());

/**
 * This and the next helpers look up their values at each call, because the room, the board and the
 * offer change while the test runs.
 */
const desk = () => findDesk(client.hall, globalData.bfID);
const board = () => (desk()?.game as any)?.hand?.board;
const offer = () => tableClient(mjClientBase).offer.offer;
const waitForTurn = () => client.until('the player’s turn', offer, 120);

/** Opens the vote on ending the room. Nobody else votes until its time is up. */
async function startVote(room: { bf_id: number }): Promise<void> {
  const { players } = client.hall;
  // Keeps the real method before the spy replaces it. The mock calls it with `players` as `this`;
  // calling `players.find` there would call the mock again without end.
  const { find } = players;
  // Bots agree at once, so they are treated as people.
  const findPlayer = vi.spyOn(players, 'find').mockImplementation((uid) => find.call(players, uid) ?? ({} as any));
  await advanceUntilDone(client, request(Hall.voteOnClosingRoom, { ...room, opt: 0 }));
  // Restored as soon as the request is done, so that later lookups of unknown players find nobody
  // again.
  findPlayer.mockRestore();
  await client.seen('uiBfdismiss');
}

test('an interruption changes nothing that a player in a friend room sees', async () => {
  // The number of the hand and the board become one string, so that two states of the game can be
  // compared by value.
  const interruptions = new Interruptions(client, () => JSON.stringify([desk()?.hand, board()]));

  const room = await createFriendRoom(client, GAME);
  await interruptions.checkBoth('in an empty room');
  await inviteBots(client, room, 3);
  await interruptions.checkBoth('before the player is ready');
  await advanceUntilDone(client, hub.stateRoomService.operateReadyState({ ...room, opt: 1 }));

  await waitForTurn();
  tableClient(mjClientBase).cmd_506(1);
  await client.until('the end of the hand', () => globalData.deskStateType === DeskState.over, 900);
  // The number of the hand alone isn't enough: the next check should start when the player has
  // something to decide.
  await client.until('the second hand', () => desk()!.hand === 2 && offer(), 120);
  // After a win, the player's new achievements are announced first.
  await client.time.pass(10_000);
  await interruptions.checkBoth('in the second hand');

  await startVote(room);
  await interruptions.checkBoth('during a vote on ending the room');
  // Nobody answers the vote. Silence counts as agreement once the countdown is over, so the room
  // ends and its results appear.
  await client.seen('uibfresult', 90);
  await interruptions.checkDroppedConnection();
  // A fixed count makes the test fail if an interruption passes without its comparison.
  expect(interruptions.comparisons).toBe(8);
  expect(client.problems).toEqual([]);
});
