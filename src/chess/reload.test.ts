/*
 * Interrupts the client at many moments of a game, as a player and as a watcher, and checks that
 * it shows the same afterwards. The state of the game is read directly from the desk in the local
 * hall, which also serves to choose moves and to act for other players. The tests share one
 * client, which leaves the table after each of them.
 */
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { chooseMove } from '../../localhall/chess/ComputerPlayer.ts';
import { findDesk } from '../../localhall/Desk.ts';
import { Interruptions } from '../../testing/interruptions.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { tableClientOrNull } from '../core/state/openTable.ts';
import type { RequestName } from '../core/wire/hallMessages.ts';
import { defaultSettings } from '../hall/rooms/friends/panels.ts';
import { hub } from '../hub.ts';
import { joinRoom } from '../services/friends/joining.ts';
import { chinaxqClient } from './chinaxqClient.ts';
import { LAUNCH, messages } from './messages.ts';

const [GAME, ROOM] = [4003, 1601];
const client = new WholeClient();
beforeAll(() => client.start());
afterEach(() => client.leaveTable());
afterAll(() => client.stop());

const table = () => tableClientOrNull(chinaxqClient)!;
const desk = () => client.desk!.game as any;

test('an interruption changes nothing that a player of Chinese chess sees', async () => {
  // Describes the state at the desk as text. Without an open request, the type is undefined, which
  // becomes null in the JSON.
  const interruptions = new Interruptions(client, () => JSON.stringify([desk().game.position, desk().question?.type]));
  const waitForTurn = () => interruptions.waitUntil('the player’s turn', () => table()?.canMove, 90);
  void hub.deskManager.checkAndEnterGameByRoomId(ROOM);
  await waitForTurn();

  for (let turn = 1; turn <= 6; turn++) {
    await interruptions.check(`in turn ${turn}`);
    const { position, color, choices } = desk().game;
    const { from, to } = chooseMove(position, color, choices);
    table().cmd_230(from, to);
    // Without this wait, `waitForTurn` could return at once, because `canMove` may still be true
    // from the turn that was just played.
    await client.until('the opponent’s turn', () => !table().canMove);
    await waitForTurn();
  }

  // Resigning is left for the end, because no further turn would follow it.
  for (const request of [LAUNCH.regret, LAUNCH.draw]) {
    table().send_cmd_131(request);
    await client.until('the request', () => desk().question);
    // Stops the opponent from answering.
    desk().question!.stop();
    await interruptions.checkBoth(`while the opponent is asked (${request})`);
    // Answers in place of the opponent, whose seat is `1 - mySite`. With a refusal the game
    // continues, so the next request can be made.
    desk().answer(1 - globalData.mySite, false);
    await waitForTurn();
  }

  table().send_cmd_131(LAUNCH.resign);
  await client.seen('uiGamediss');
  await interruptions.checkDroppedConnection();
  // Makes sure that comparisons really took place: six turns, two requests and the end of the game
  // give at least nine.
  expect(interruptions.comparisons).toBeGreaterThan(8);
  expect(client.problems).toEqual([]);
});

test('an interruption changes nothing that a friend who watches Chinese chess sees', async () => {
  const { hall } = client;
  const players = ['a', 'b'].map((account) => hall.players.createPlayer('guest', account));
  // Calls the hall's handlers directly in the name of one of the two guests, so the client under
  // test is neither of the players.
  const send = (sender: number, name: RequestName, fields: object) =>
    (hall.handlers[name] as any)({ hall, player: players[sender], fields });

  const settings = { ...defaultSettings(GAME), game_id: GAME, user_num: 2 };
  const { bf_id } = send(0, 'createFriendRoom', settings);
  const { bf_pwd } = send(0, 'getFriendRoom', { bf_id });
  send(1, 'joinFriendRoom', { bf_id, bf_pwd });
  // On a slow device, the game begins before the table can be drawn for the first time.
  client.time.frameRate = 4;
  // Isn't awaited, because the next line waits for what matters: the game scene is open and shows
  // this room.
  void joinRoom(bf_pwd);
  await client.until('the room', () => hub.scenceManager.isInGamesceen() && globalData.bfID === bf_id);

  for (const seat of [0, 1]) {
    send(seat, 'takeFriendSeat', { bf_id, bf_site: seat, ip: '' });
    send(seat, 'setReadyInFriendRoom', { bf_id, opt: 1 });
  }
  const game = () => findDesk(hall, bf_id)?.game as any;
  await client.until('the first move', () => game()?.state === 'played', 60);
  client.time.frameRate = 60;

  // The position is enough here, since neither player makes a request.
  const interruptions = new Interruptions(client, () => JSON.stringify(game()?.game.position));
  for (let turn = 1; turn <= 4; turn++) {
    await interruptions.check(`after ${turn - 1} moves`);
    const { position, color, choices } = game().game;
    // Plays for both sides at the desk, because a watcher has no moves to make. The pause
    // afterwards gives the client time to show the move.
    game().play(chooseMove(position, color, choices));
    await client.time.pass(2000);
  }

  // One check comes before each move, so after 0, 1, 2 and 3 moves.
  expect(interruptions.comparisons).toBe(4);
  expect(client.problems).toEqual([]);
});

test('the opponent doesn’t wait for a player who looks at another app while the pieces are set up', async () => {
  void hub.deskManager.checkAndEnterGameByRoomId(ROOM);
  // False as long as there is no desk, so the first wait can't end too early.
  const isDealing = () => !!client.desk && desk().stepBarrier.isWaitingFor(messages.STARTING_PIECES);
  await client.until('the pieces', isDealing);
  // The page stays hidden far longer than the next wait allows, so the test fails if the desk
  // waits for the player to return.
  client.hidePage(10_000);
  await client.until('the first move', () => !isDealing(), 1.5);
});
