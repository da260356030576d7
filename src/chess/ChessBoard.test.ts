import { expect, test } from 'vitest';
import { changes, emptyChess, restored } from './ChessBoard.ts';
import { resultTexts, winnerOf } from './chessSteps.ts';
import { runningClocks, stoppedClocks } from './clocks.ts';
import { moveFrom, placed } from './notation.ts';
import { opening, piecesOf, positionOf } from './position.ts';

const [RED_TURN, BLACK_TURN] = [0, 1];

test.each([
  ['a move', 'K40 k49 r00', 'K40 k49 r05', RED_TURN, '00-05'],
  ['an answer to a move that had not been shown', 'K40 k49 R11 p36', 'K40 k49 R15 p35', RED_TURN, '36-35'],
  ['a capture', 'K40 k49 R11 p17', 'K40 k49 R17', BLACK_TURN, '11-17'],
  ['nothing new', 'K40 k49 R11', 'K40 k49 R11', BLACK_TURN, '10-11'],
  ['what nobody saw before', '', 'K40 k49 R11', BLACK_TURN, null],
])('who comes back sees %s of his opponent', (_, before, after, curruser, move) => {
  const playerArr = [{ time: 9 }, { time: 9 }];
  const message = { deskState: 30, curruser, chessType: 1, chessArr: piecesOf(placed(after)), playerArr };
  const allChessData = before ? placed(before) : positionOf([]);
  const last = moveFrom('10-11');
  const seen = { allChessData, lastMoveFrom: last.from, lastMoveQizi: last.to, operIndex: 7 };
  const { lastMoveFrom, lastMoveQizi, operIndex } = restored(message as Parameters<typeof restored>[0], seen);
  const { from, to } = move ? moveFrom(move) : { from: -1, to: -1 };
  // His own turn may not be told a second time.
  expect([lastMoveFrom, lastMoveQizi, operIndex]).toEqual([from, to, 7]);
});

test('nobody moves before he has the number of his turn: the server would not hear it', () => {
  const board = { ...emptyChess(), operIndex: 7 };
  changes[30](board, { pSite: 0 });
  expect([board.canOperSite, board.canOpt]).toEqual([0, -1]);
  changes[136](board, { chessType: 0, pSite: 1, timeArr: [], countdown: 60 } as never);
  expect([board.canOperSite, board.canOpt]).toEqual([1, -1]);
  changes[500](board, { pSite: 1, operIndex: 8 });
  expect([board.canOpt, board.operIndex]).toEqual([1, 8]);
});

test('who comes back before the first turn can give up the game, too', () => {
  const whole = { deskState: 20, curruser: -1, chessType: 0, chessArr: piecesOf(opening()), playerArr: [] };
  const board = restored(whole as unknown as Parameters<typeof restored>[0], emptyChess());
  expect(board.isPlayed).toBe(false);
  changes[500](board, { pSite: 1, operIndex: 1 });
  expect(board.isPlayed).toBe(true);
});

test('whose time has run out has none left on his clock', () => {
  const board = { ...emptyChess(), clocks: stoppedClocks([0.4, 30]) };
  changes[502](board, { GameOverType: 3, winSite: 1 });
  expect(board.clocks.seconds).toEqual([0, 30]);
});

test('a clock that the server sets right runs on', () => {
  const board = { ...emptyChess(), clocks: runningClocks(stoppedClocks([50, 60]), 1) };
  changes[139](board, { pSite: 1, leftTime: 30, timeStamp: 0 });
  expect(board.clocks).toMatchObject({ seconds: [50, 30], running: 1 });
});

test('while the opponent is asked for something the clocks stand, also those that are told meanwhile', () => {
  const board = { ...emptyChess(), isPauseTime: true };
  const timeArr = [{ countdown: 50 }, { countdown: 60 }];
  changes[136](board, { chessType: 1, pSite: 1, timeArr } as never);
  expect(board.clocks).toMatchObject({ seconds: [50, 60], running: -1 });
});

test.each([
  ['a draw, though somebody is named', 6, 0, -1, ['红方 和棋', '黑方 和棋']],
  ['an end without a reason', 0, 0, 0, ['红方', '黑方']],
  ['a resignation', 2, 0, 0, ['红方', '黑方 认输']],
  ['a checkmate', 4, 1, 1, ['红方', '黑方 绝杀']],
])('the settlement tells of %s', (_, GameOverType, winSite, winner, texts) => {
  expect(winnerOf({ GameOverType, winSite })).toBe(winner);
  expect(resultTexts(GameOverType, winner).map(({ strContent }) => strContent)).toEqual(texts);
});
