/*
 * Drives a `ChessDesk` through its public methods, with encoded requests going in and decoded
 * messages coming out. A desk stub records what is sent and which scores are paid, and a virtual
 * clock makes time pass only when a test advances it. Before each test, a new desk is brought to
 * the first turn, in which seat 0 plays red. The tests then send requests, let time pass and look
 * up the latest message of a kind for a seat.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AGREED, END_CODES, LAUNCH, messages, REFUSED, requests } from '../../src/chess/messages.ts';
import { BLACK, colorOf, KIND, kindOf, pointAt } from '../../src/chess/position.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { encodeBody } from '../../src/table/protocol/layouts.ts';
import { requests as tableRequests } from '../../src/table/protocol/requests.ts';
import { localDesk } from '../../testing/localDesk.ts';
import { ONLOOKERS } from '../Desk.ts';
import { ChessDesk } from './ChessDesk.ts';

/**
 * All desks of these tests share this clock, so a desk that isn't stopped keeps its timers and
 * could act during a later test.
 */
const time = setClock(new VirtualClock());
let sent: [seat: number, id: number, message: any][];
let paid: number[][];
let desk: ChessDesk;

/** The desk of two friends, each with a client of their own. */
const friendDesk = () =>
  Object.assign(localDesk({ gameId: 4003, hands: 2, players: [11, 12] }), {
    hand: 1,
    // Without bots, no thinking time starts in `ask`, so pieces move only when a test sends a
    // move.
    isBot: () => false,
    endHand: (scores: number[]) => paid.push(scores),
    send: (seat: number, id: number, bytes: Uint8Array) => sent.push([seat, id, messages.DecodeMsg(id, bytes)]),
  });

/**
 * Confirmations carry no data that the desk reads, so a dummy draft will do for them. Ids without
 * a request layout are encoded with an empty one.
 */
const sendRequest = (seat: number, id: number, draft: object = { over: 1 }) =>
  desk.handleRequest(seat, id, encodeBody(requests.layoutOf(id) ?? {}, draft));
const sendFromBoth = (id: number) => {
  for (const seat of [0, 1]) sendRequest(seat, id);
};
const lastMessage = (seat: number, id: number) =>
  sent.findLast(([to, messageId]) => to === seat && messageId === id)?.[2];
/**
 * The desk ignores a move unless its `operIndex` is that of the current turn, so it is taken from
 * the last turn message this seat was sent. Of `chessArr`, the desk uses only the first four
 * numbers, the start and the end of the move. It works out the kind, the color and any captured
 * piece itself.
 */
const move = (seat: number, ...chessArr: number[]) =>
  sendRequest(seat, requests.MOVE, { site: seat, operIndex: lastMessage(seat, messages.TURN).operIndex, chessArr });
const hasPiece = (x: number, y: number) => desk.game.position[pointAt(x, y)]! > 0;

beforeEach(() => {
  [sent, paid] = [[], []];
  desk = new ChessDesk(friendDesk());
  // The desk waits for both seats at each of these steps before it begins the next one, so the
  // order matters. After the last one, `begin` asks seat 0 for move 1.
  for (const id of [messages.OPT_READY, messages.SEATS_BY_DICE, messages.STARTING_PIECES]) sendFromBoth(id);
});
afterEach(() => {
  vi.restoreAllMocks();
  // Stops the game's clock, which would otherwise go on running in the next test.
  desk.stop();
});

test('the opponent is notified of a move, and only the player whose turn it is may move', () => {
  expect(lastMessage(1, messages.STARTING_PIECES).chessArr).toHaveLength(32);
  // Seat 1 isn't on turn yet, so its piece has to stay at (1, 7).
  move(1, 1, 7, 4, 7, 6, 2);
  expect(hasPiece(1, 7)).toBe(true);
  move(0, 1, 2, 1, 9, 6, 1, 1, 9, 2, 2);
  expect(lastMessage(1, messages.MOVE).chessArr.map(({ paiVal }: any) => paiVal)).toEqual([
    1, 2, 1, 9, 6, 1, 1, 9, 2, 2,
  ]);

  // The first turn had the number 1, and `ask` adds one for each turn it starts or resumes.
  expect(lastMessage(0, messages.TURN)).toEqual({ pSite: 1, operIndex: 2 });
  // Moves for an earlier turn, incomplete moves and empty messages don't move any piece.
  sendRequest(1, requests.MOVE, { site: 1, operIndex: 1, chessArr: [0, 9, 1, 9, 1, 2] });
  // The end of the move is missing, so its coordinates are undefined and `pointOn` turns them into
  // -1.
  sendRequest(1, requests.MOVE, { site: 1, operIndex: 2, chessArr: [0, 9] });
  desk.handleRequest(1, requests.MOVE, new Uint8Array());
  expect(hasPiece(0, 9)).toBe(true);
});

test('onlookers are sent every move, and the whole board when they start watching', () => {
  move(0, 1, 2, 1, 9, 6, 1, 1, 9, 2, 2);
  expect(lastMessage(ONLOOKERS, messages.MOVE)).toEqual(lastMessage(1, messages.MOVE));
  desk.sendTable(ONLOOKERS);
  // Onlookers have no seat of their own, hence -1. One of the 32 pieces has been captured, which
  // leaves 31.
  expect(lastMessage(ONLOOKERS, messages.OPT_RECONECT)).toMatchObject({
    mySite: -1,
    curruser: 1,
    chessArr: { length: 31 },
  });
});

test('a player who reconnects while the pieces are set up doesn’t delay the game', () => {
  desk.stop();
  // Forgets the turn messages of the desk from `beforeEach`. Otherwise the check that no turn has
  // begun would find one of those.
  sent = [];
  desk = new ChessDesk(friendDesk());
  for (const id of [messages.OPT_READY, messages.SEATS_BY_DICE]) sendFromBoth(id);
  sendRequest(0, requests.STARTING_PIECES);
  expect(lastMessage(1, messages.TURN)).toBeUndefined();
  // Seat 1 never confirms the pieces itself. `handleRequest` confirms the current step for a
  // player who reconnects, because the whole table has just been sent to them.
  sendRequest(1, tableRequests.OPT_RECONECT);
  expect(lastMessage(1, messages.TURN)).toEqual({ pSite: 0, operIndex: 1 });
});

test('the chess clocks stop while a player decides about a draw, and not answering counts as a refusal', () => {
  time.advance(10_000);
  sendRequest(0, requests.REQUEST, { site: 0, launchType: LAUNCH.draw });
  expect(lastMessage(1, messages.REQUEST).playerArr[1]).toEqual({ pSite: 1, LaunchOwn: 2, nSecTime: 15 });
  // Players can't answer their own request, so this leaves the question open.
  sendRequest(0, requests.ANSWER, { site: 0, launchType: LAUNCH.draw, choessVal: AGREED });
  expect(lastMessage(0, messages.REQUEST_RESULT)).toBeUndefined();
  time.advance(15_000);
  expect(lastMessage(0, messages.REQUEST_RESULT)).toMatchObject({ choessVal: REFUSED, launchType: LAUNCH.draw });
  // Seat 0 used 10 of its 600 seconds before the request. The 15 seconds of waiting for an answer
  // aren't counted, so 590 are left.
  expect(lastMessage(0, messages.CLOCKS)).toMatchObject({
    chessType: 1,
    timeArr: [{ countdown: 590 }, { countdown: 600 }],
  });

  // Until the next move, a repeated request is refused at once.
  sendRequest(0, requests.REQUEST, { site: 0, launchType: LAUNCH.draw });
  // The first result came when the time to answer ran out, the second from `pastRequests`, without
  // asking the opponent again.
  expect(sent.filter(([seat, id]) => seat === 0 && id === messages.REQUEST_RESULT)).toHaveLength(2);
});

test('taking back a move also takes back the reply to it', () => {
  move(0, 1, 2, 1, 9, 6, 1, 1, 9, 2, 2);
  move(1, 0, 9, 1, 9, 1, 2, 1, 9, 6, 1);
  sendRequest(0, requests.REQUEST, { site: 0, launchType: LAUNCH.regret });
  sendRequest(1, requests.ANSWER, { site: 1, launchType: LAUNCH.regret, choessVal: AGREED });

  const moves = lastMessage(0, messages.REQUEST_RESULT).chessArr.map(({ chessDateArr }: any) =>
    chessDateArr.map((entry: any) => entry.chessData),
  );

  // The moves are listed in the order in which they are undone, the latest first. The last four
  // numbers of each restore the captured piece.
  expect(moves).toEqual([
    [0, 9, 1, 9, 1, 2, 1, 9, 6, 1],
    [1, 2, 1, 9, 6, 1, 1, 9, 2, 2],
  ]);

  expect(lastMessage(0, messages.TURN).pSite).toBe(0);
  expect([hasPiece(1, 2), hasPiece(0, 9), desk.game.played.length]).toEqual([true, true, 0]);
});

test('a player can take back one move after another', () => {
  move(0, 1, 2, 4, 2, 6, 1);
  move(1, 0, 9, 0, 8, 1, 2);
  move(0, 0, 0, 0, 1, 1, 1);
  // After three moves it is seat 1's turn, so only the last move is undone and two are left. Then
  // seat 0 is on turn, and its earlier move goes together with the reply, which leaves none. The
  // second request is put to the opponent only because an agreement clears `pastRequests`.
  for (const movesLeft of [2, 0]) {
    sendRequest(0, requests.REQUEST, { site: 0, launchType: LAUNCH.regret });
    sendRequest(1, requests.ANSWER, { site: 1, launchType: LAUNCH.regret, choessVal: AGREED });
    expect(desk.game.played).toHaveLength(movesLeft);
  }
});

test.each<[string, () => void, object, number[]]>([
  [
    'the game is drawn if both players agree',
    () => {
      sendRequest(1, requests.REQUEST, { site: 1, launchType: LAUNCH.draw });
      sendRequest(0, requests.ANSWER, { site: 0, launchType: LAUNCH.draw, choessVal: AGREED });
    },
    { GameOverType: END_CODES.repeated, winSite: -1, currJu: 1, maxJu: 2 },
    [0, 0],
  ],
  [
    'a player who runs out of time loses the game',
    () => time.advance(600_000),
    { GameOverType: END_CODES.timeOut, winSite: 1 },
    [-1, 1],
  ],
  [
    'a player who resigns loses the game',
    () => sendRequest(1, requests.REQUEST, { site: 1, launchType: LAUNCH.resign }),
    { GameOverType: END_CODES.resigned, winSite: 0 },
    [1, -1],
  ],
])('the end of a chess game is reported and scored: %s', (_, play, message, scores) => {
  play();
  expect(lastMessage(0, messages.Opt_END)).toMatchObject(message);
  // The scores are paid only after both players have confirmed the result.
  sendFromBoth(requests.Opt_END);
  expect(paid).toEqual([scores]);
});

test('a player who reconnects gets the pieces, the clocks and their turn', () => {
  time.advance(5000);
  sent = [];
  sendRequest(0, tableRequests.OPT_RECONECT);
  expect(sent.map(([seat, id]) => [seat, id])).toEqual(
    [messages.OPT_REFLASH_SITE, messages.OPT_RECONECT, messages.CLOCKS, messages.TURN].map((id) => [0, id]),
  );

  expect(lastMessage(0, messages.OPT_RECONECT)).toMatchObject({
    deskState: 30,
    mySite: 0,
    curruser: 0,
    playerArr: [{ time: 595 }, { time: 600 }],
  });
});

test('a player who reconnects while a draw is proposed to them gets the seconds that are left to answer', () => {
  sendRequest(1, requests.REQUEST, { site: 1, launchType: LAUNCH.draw });
  time.advance(6000);
  sent = [];
  sendRequest(0, tableRequests.OPT_RECONECT);
  // `restore` sends an open request after everything else, so it is the last message. Of the 15
  // seconds to answer, 6 have passed.
  expect(sent.at(-1)).toMatchObject([
    0,
    132,
    { launchType: LAUNCH.draw, playerArr: [{ LaunchOwn: 2, nSecTime: 9 }, {}] },
  ]);
});

test('a player who moves instead of answering a proposed draw refuses it', () => {
  sendRequest(1, requests.REQUEST, { site: 1, launchType: LAUNCH.draw });
  sendRequest(0, tableRequests.OPT_RECONECT);
  // A request pauses the clocks but doesn't change the turn number, so the desk still accepts this
  // move.
  move(0, 0, 3, 0, 4, 7, 1);
  expect(lastMessage(1, messages.REQUEST_RESULT)).toMatchObject({ choessVal: REFUSED });
  expect(hasPiece(0, 4)).toBe(true);
});

/** Begins a game in which a bot plays black. */
function beginAgainstBot(): void {
  desk.stop();
  desk = new ChessDesk(Object.assign(friendDesk(), { isBot: (seat: number) => seat === 1 }));
  for (const id of [messages.OPT_READY, messages.SEATS_BY_DICE, messages.STARTING_PIECES]) sendFromBoth(id);
}

/** Repeats the first move in the list of past moves, so that the game counts as long. */
const makeGameLong = () => desk.game.played.push(...Array(80).fill(desk.game.played[0]));

test('a bot offers a draw once in a long game, and plays on if the player refuses', () => {
  beginAgainstBot();
  move(0, 1, 2, 1, 9, 6, 1, 1, 9, 2, 2);
  makeGameLong();
  // A bot thinks for less than 4000 ms, so by then it has acted.
  time.advance(4000);
  expect(lastMessage(0, messages.REQUEST)).toMatchObject({
    launchType: LAUNCH.draw,
    playerArr: [{ LaunchOwn: 2 }, {}],
  });

  sendRequest(0, requests.ANSWER, { site: 0, launchType: LAUNCH.draw, choessVal: REFUSED });
  // `hasBotOfferedDraw` is set now, so the bot makes a move in its resumed turn instead of asking
  // again.
  time.advance(4000);
  expect(lastMessage(0, messages.TURN).pSite).toBe(0);
});

test('a bot that has only its king left may resign, but not before the game is long', () => {
  // With 0, the bot's chance to resign always comes true, so only the length of the game and the
  // value of the pieces decide.
  vi.spyOn(Math, 'random').mockReturnValue(0);
  beginAgainstBot();
  const { game } = desk;
  game.position = game.position.map((code) => (colorOf(code) === BLACK && kindOf(code) !== KIND.king ? 0 : code));

  move(0, 0, 0, 0, 1, 1, 1);
  time.advance(4000);
  expect(lastMessage(0, messages.TURN).pSite).toBe(0);

  move(0, 0, 1, 0, 2, 1, 1);
  // Three moves have been made by now, and the 80 added ones raise the count to 83, above the
  // limit of 80. The bot considers resigning before it considers a draw, so the game ends at once.
  makeGameLong();
  time.advance(4000);
  expect(lastMessage(0, messages.Opt_END)).toMatchObject({ GameOverType: END_CODES.resigned, winSite: 0 });
});

test('nobody waits for a player who reconnects while the end of a game is shown', () => {
  sendRequest(0, requests.REQUEST, { launchType: LAUNCH.resign });
  sendRequest(0, messages.Opt_END);
  expect(paid).toHaveLength(0);
  // Seat 0 has confirmed the result and seat 1 hasn't. Reconnecting counts as the missing
  // confirmation, which ends the wait without the time limit.
  sendRequest(1, tableRequests.OPT_RECONECT);
  expect(paid).toHaveLength(1);
});
