/*
 * Plays chess through the whole client against a hall whose state the tests can read directly. All
 * tests share one client: before each, the player enters the room and gets the turn, and after
 * each, a game still running is resigned and the room closed. Moves go from touches on the board's
 * window to the server's game and come back to the client's board. The helpers therefore compare
 * both sides before a test goes on.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import type { ChessDesk } from '../../localhall/chess/ChessDesk.ts';
import { chooseMove } from '../../localhall/chess/ComputerPlayer.ts';
import { deskOf } from '../../localhall/Desk.ts';
import { down, tap, up } from '../../testing/fakeFinger.ts';
import { WholeClient } from '../../testing/wholeClient.ts';
import { eventMananger } from '../core/events/EventMananger.ts';
import { EventName } from '../core/events/EventName.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { tableClient } from '../core/state/openTable.ts';
import { Hall } from '../core/wire/hallMessages.ts';
import { setSession } from '../demo/setSession.ts';
import { hub } from '../hub.ts';
import type { MessageId } from '../table/protocol/TableMessages.ts';
import { chinaxqClient } from './chinaxqClient.ts';
import { LAUNCH, messages } from './messages.ts';
import { placeOf } from './places.ts';
import { openingPosition, piecesOf } from './position.ts';

const ROOM = 1601;
const client = new WholeClient();
const { time, hall, line, problems } = client;

const player = () => hall.players.find(globalData.myUid)!;
const table = () => tableClient(chinaxqClient);
/**
 * Undefined while the player has no seat at a desk. `game` relies on a seat, so code that may run
 * after the end of a game checks this first.
 */
const serverDesk = () => (deskOf(hall, player()) as any)?.game as ChessDesk | undefined;
const game = () => serverDesk()!.game;
/**
 * `join` compares the contents, because the client and the server hold separate arrays.
 */
const isBoardInSync = () => table().board.allChessData.join() === game().position.join();
/**
 * `canMove` comes from the client alone, so the boards are compared as well; otherwise a test
 * could choose a move from a position that the client doesn't show yet. The desk is checked first
 * because `isBoardInSync` needs one.
 */
const isMyTurn = () => !!serverDesk() && table().canMove && isBoardInSync();
const waitForMyTurn = () => client.until('the player’s turn', isMyTurn, 90);
const waitForSettlement = () => client.until('the settlement', () => hub.uiManager.getUIVisible('uiGamediss'), 60);

/** Makes a move like a player: taps the piece, then its target. */
function tapMove({ from, to }: { from: number; to: number }): void {
  const form = hub.uiManager.get_loaded_ui('chinaxqMain')!;
  form.touch(from);
  form.touch(to);
}
/**
 * The move is chosen from the server's position and choices, not from what the client shows, so it
 * fits the client only when `isMyTurn` holds.
 */
const playBestMove = () => tapMove(chooseMove(game().position, game().color, game().choices));

beforeAll(() => client.start());
beforeEach(async () => {
  // Entering isn't awaited; the wait for the player's turn shows that it has worked.
  void hub.deskManager.checkAndEnterGameByRoomId(ROOM);
  await waitForMyTurn();
});
// Ends the game, because the next test would otherwise join it again.
afterEach(async () => {
  // A test in which the player has left the desk leaves nothing to resign.
  if (serverDesk()) {
    table().send_cmd_131(LAUNCH.resign);
    await waitForSettlement();
  }

  eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  // Time passes before the list is emptied, so that problems reported while the room closes don't
  // count against the next test.
  await time.pass(20_000);
  problems.length = 0;
});
afterAll(() => client.stop());

test('a game is played to its end despite dropped connections, and then another one begins', async () => {
  // Read before the settlement. A win or a loss must change it by 500, a draw by nothing.
  const coins = player().user.gold_bean;
  // Kept in a constant, because the outcome is read after the settlement, when the desk may be
  // gone and `game()` would fail.
  const played = game();
  for (let turn = 1; serverDesk() && !played.outcome; turn++) {
    playBestMove();
    await time.pass(300);
    // Cuts the line in turns 4, 8, 12 and so on, shortly after the player's move, so the client
    // must reconnect and catch up before the next turn.
    if (turn % 4 === 0) line.cut();
    // The game can end by either side's move, so the wait also stops when there is an outcome or
    // no desk. Waiting for the turn alone would then run out of time.
    await client.until('the next turn', () => !serverDesk() || game().outcome || isMyTurn(), 90);
  }

  await waitForSettlement();
  // The game may end in a draw; then no coins change hands.
  expect(Math.abs(player().user.gold_bean - coins)).toBe(played.outcome!.winner === null ? 0 : 500);
  hub.deskManager.goldAgainPlayGame();
  await client.until('another game', () => serverDesk() && !game().outcome && isMyTurn(), 90);
  expect(problems).toEqual([]);
});

/** Where a point of the board is on the screen. */
function screenPlaceOf(point: number): [x: number, y: number] {
  // `placeOf` is relative to the board, while fingers need screen coordinates, so the board's
  // world position is added.
  const [x, y] = placeOf(point);
  const { x: boardX, y: boardY } = hub.uiManager.get_loaded_ui('chinaxqMain')!.checkerboard.worldPosition;
  return [boardX + x, boardY + y];
}

test('a player can choose a piece with one thumb and its target with the other before the first one is lifted', async () => {
  const { from, to } = chooseMove(game().position, game().color, game().choices);
  // The last argument tells the fingers apart. Both are down before finger 1 is lifted, so the
  // target is pressed while the piece is still held.
  down(...screenPlaceOf(from), 1);
  down(...screenPlaceOf(to), 2);
  up(...screenPlaceOf(from), 1);
  up(...screenPlaceOf(to), 2);
  await client.until('the move', () => !game().position[from]);
  await waitForMyTurn();
});

test('a resting thumb that slips to a target of the chosen piece doesn’t move it', async () => {
  const { from, to } = chooseMove(game().position, game().color, game().choices);
  // The thumb rests on a point that is empty in the opening position, so that it chooses no piece
  // itself.
  down(...screenPlaceOf(openingPosition().indexOf(0)), 2);
  await time.pass(1000);
  tap(...screenPlaceOf(from));
  // Finger 2 is lifted on the target but was pressed elsewhere, so this must not count as a tap
  // there.
  up(...screenPlaceOf(to), 2);
  await time.pass(1000);
  expect(game().position[from]).toBeTruthy();
});

test('a piece that is tapped again before the server has confirmed its move isn’t chosen in the next turn', async () => {
  const { from, to } = chooseMove(game().position, game().color, game().choices);
  tapMove({ from, to });
  const form = hub.uiManager.get_loaded_ui('chinaxqMain')!;
  // Follows the move without any time passing in the test, so the piece is touched again while its
  // move is still on its way.
  form.touch(from);
  await client.until('the move', () => !game().position[from]);
  await waitForMyTurn();
  expect(form.chosenRing.active).toBe(false);
});

test.each([messages.room_77, messages.room_99])(
  'the client logs in again when it receives message %i, even while it waits for the state of the table',
  async (id) => {
    const before = hub.msgHelper.connections;
    // Requests the table first, so that the message below arrives while the client is still
    // waiting for the reply.
    table().requestFullTable();
    deskOf(hall, player())!.send(globalData.mySite, id, new Uint8Array(8));
    await client.until('the new line', () => hub.msgHelper.connections > before);
    await waitForMyTurn();
    expect(problems).toEqual([]);
  },
);

test('each player is shown in their own place, whatever order the server lists them in', async () => {
  const players = globalData.deskPlayers.map(({ uid, site }) => ({ uid, site }));
  const ownPanel = () => (hub.uiManager.get_loaded_ui('UiGameUser') as any).panels[0].uid;
  const send = (id: MessageId, draft: object) => deskOf(hall, player())!.send(0, id, messages.encode(id, draft));

  // This message lists the players in reverse and the next one in their former order. After both,
  // panel 0 must still belong to the player.
  send(messages.OPT_REFLASH_SITE, {
    gameId: globalData.gameID,
    deskId: globalData.deskID,
    playerArr: players.toReversed(),
  });

  await time.pass(5000);
  send(messages.SEATS_BY_DICE, { playerArr: players });
  await time.pass(1000);
  expect(ownPanel()).toBe(globalData.myUid);
});

test('a move can be taken back, together with the opponent’s reply if there was one', async () => {
  const before = game().position.join();
  playBestMove();
  // Waits until both sides have the move, so that there is something to take back when the request
  // is sent.
  await client.until('the move', () => game().position.join() !== before && isBoardInSync());
  table().send_cmd_131(LAUNCH.regret);
  await client.until('the question', () => table().board.isPauseTime);
  // Comparing with the position before the move covers both cases: one move is undone if the
  // opponent hasn't replied yet, two if they have.
  await client.until('the player’s turn again', () => isMyTurn() && game().position.join() === before);
  expect(problems).toEqual([]);
});

test('the game continues after a refused draw with the same piece chosen, and the player can resign', async () => {
  const form = hub.uiManager.get_loaded_ui('chinaxqMain')!;
  // Chosen before the draw is offered, so that the ring can show later whether the choice outlived
  // the pause.
  form.touch(chooseMove(game().position, game().color, game().choices).from);
  table().send_cmd_131(LAUNCH.draw);
  await client.seen('chinaxqTips');
  await client.until('the refusal', () => !table().board.isPauseTime);
  await waitForMyTurn();
  expect(form.chosenRing.active).toBe(true);
  table().send_cmd_131(LAUNCH.resign);
  await waitForSettlement();
  hub.uiManager.get_loaded_ui('uiGamediss')!.back_hall();
  await client.until('the hall', () => hub.scenceManager.isInHall());
  expect(problems).toEqual([]);
});

test('the tiles of a jackpot that the player hasn’t turned over don’t cover the next game', async () => {
  table().send_cmd_131(LAUNCH.resign);
  await waitForSettlement();
  const jackpot = { reward_type: 1, reward_pool_gold: [1, 2, 3, 4], prop_num: 1, question_type: 0, question_value: 0 };
  hall.push(globalData.myUid, Hall.jackpotWon, jackpot);
  const jackpotWindow = hub.uiManager.get_loaded_ui('uigamejackpot')!;
  await client.until('the tiles', () => jackpotWindow.isTouchMj);

  // The next game starts without a touch on any tile, so the window has to be cleared by the start
  // itself.
  hub.deskManager.goldAgainPlayGame();
  await waitForMyTurn();
  expect(jackpotWindow.seletRoot.active).toBe(false);
});

test('a player who leaves while the end of the game is still shown no longer has a seat at the desk', async () => {
  table().send_cmd_131(LAUNCH.resign);
  // Doesn't wait for the settlement as other tests do, because the player has to leave while the
  // end is still shown.
  await client.until('the end', () => !table().board.isPlayed);
  await time.pass(2500);
  eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  await time.pass(1000);
  expect(serverDesk()).toBeUndefined();
});

test('a player who reconnects during the next game sees the board, not the last settlement', async () => {
  table().send_cmd_131(LAUNCH.resign);
  await waitForSettlement();

  // Encoded and decoded again, so that the client gets the state as if it had come from the
  // server, which in fact still has the resigned game's result.
  const next = messages.encode(messages.OPT_RECONECT, {
    deskState: 30,
    chessArr: piecesOf(openingPosition()),
    playerArr: [{}, {}],
  });

  table().receiveMessage(messages.OPT_RECONECT, messages.DecodeMsg(messages.OPT_RECONECT, next));
  await time.pass(1000);
  expect((['chinaxqMain', 'uiGamediss'] as const).map((name) => hub.uiManager.getUIVisible(name))).toEqual([
    true,
    false,
  ]);
});

test('after a reload, the player can move as soon as the state of the table has arrived', async () => {
  // Saved before the session forgets it, because the message below has to tell the client its
  // seat. `curruser` is the same seat, which makes it the player's turn.
  const seat = globalData.mySite;
  // After a reload, the seat is unknown.
  setSession({ mySite: -1 });

  const state = messages.encode(messages.OPT_RECONECT, {
    deskState: 30,
    mySite: seat,
    curruser: seat,
    chessArr: piecesOf(openingPosition()),
    playerArr: [{}, {}],
  });

  table().receiveMessage(messages.OPT_RECONECT, messages.DecodeMsg(messages.OPT_RECONECT, state));
  await time.pass(100);
  expect(table().canMove).toBe(true);
});

test('the game ends if the player doesn’t move in time', async () => {
  expect(table().board.allChessData).toHaveLength(openingPosition().length);
  await time.pass(60_000);
  await waitForSettlement();
  expect(problems).toEqual([]);
});
