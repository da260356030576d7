/*
 * Checks the byte layout of chess messages, the text of the clocks, and how messages start and
 * stop them. Time is virtual and moves only with `advance`, so the expected seconds are exact.
 */
import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../engine/clock.ts';
import { encodeBody } from '../table/protocol/layouts.ts';
import { changes, emptyChessBoard } from './ChessBoard.ts';
import { CLOCK_MODE, formatTime, secondsLeft } from './clocks.ts';
import { messages, requests } from './messages.ts';

const time = setClock(new VirtualClock());

test('a move request has 11 bytes, or 15 with a captured piece', () => {
  const lengthOf = (chessArr: number[]) =>
    encodeBody(requests.layouts.MOVE, { site: 1, operIndex: 3, chessArr }).length;
  // The fixed fields take 5 bytes: `site` 1, `operIndex` 2, `chessArrLen` 1 and `paiVal` 1. With 6
  // or 10 numbers of one byte each, that makes 11 or 15.
  expect([lengthOf(Array(6).fill(1)), lengthOf(Array(10).fill(1))]).toEqual([11, 15]);
});

test('lists in the same message can have different lengths, for example the numbers that describe each move', () => {
  const moves = [6, 10].map((count) => ({ chessDateArr: Array.from({ length: count }, () => ({ chessData: count })) }));
  const outcome = messages.DecodeMsg(
    messages.REQUEST_RESULT,
    messages.encode(messages.REQUEST_RESULT, { launchType: 1, chessArr: moves }),
  )!;
  // `moves` doesn't set `chessNum`; encoding fills it in from the length of each list.
  expect(outcome.chessArr.map(({ chessNum }) => chessNum)).toEqual([6, 10]);

  // The layout has no count field beside `uScore`, yet lists of three and of no scores must both
  // come back unchanged.
  const summary = messages.encode(messages.FRIEND_ROOM_SCORES, {
    jifen_minju: [{ uScore: [5, 6, 7] }, { uScore: [] }],
  });

  expect(messages.DecodeMsg(messages.FRIEND_ROOM_SCORES, summary)!.jifen_minju.map(({ uScore }) => uScore)).toEqual([
    [5, 6, 7],
    [],
  ]);
});

test.each([
  [0, CLOCK_MODE.perGame, '00分00秒'],
  [65, CLOCK_MODE.perGame, '01分05秒'],
  [600, CLOCK_MODE.perGame, '10分00秒'],
  [3600, CLOCK_MODE.perGame, '60分00秒'],
  [30, CLOCK_MODE.perMove, '30秒'],
])('%d seconds left (clock mode %d) are shown as %s', (seconds, mode, text) => {
  expect(formatTime(seconds, mode)).toBe(text);
});

test('only the clock of the player in turn runs, and it stops while a request is open', () => {
  const board = emptyChessBoard();
  const countdowns = { timeArr: [{ countdown: 125 }, { countdown: 600 }], playerNum: 2, countdown: 125, timeStamp: 0 };
  // Seat 0 is in turn, so after 5 seconds its 125 have become 120, while seat 1 keeps its 600.
  changes[messages.CLOCKS]!(board, { chessType: 1, pSite: 0, ...countdowns });

  const left = () => [0, 1].map((seat) => secondsLeft(board.clocks, seat));
  time.advance(5000);
  expect(left()).toEqual([120, 600]);
  changes[messages.REQUEST]!(board, { launchType: 1, playerNum: 0, playerArr: [] });
  time.advance(9000);
  expect(left()).toEqual([120, 600]);
  // A `choessVal` of 1 is a refusal, so the game goes on and the clock of seat 0 runs again from
  // 120, without the 9 seconds of the request.
  changes[messages.REQUEST_RESULT]!(board, {
    launchType: 1,
    choessVal: 1,
    playerNum: 0,
    playerArr: [],
    qiziinum: 0,
    chessArr: [],
  });

  // Seat 0 uses one more second before the turn passes to seat 1. It must keep 119 then, and not
  // fall back to 120.
  time.advance(1000);
  changes[messages.TIME_LEFT]!(board, { pSite: 1, leftTime: 30, timeStamp: 0 });
  expect(left()).toEqual([119, 30]);
});
