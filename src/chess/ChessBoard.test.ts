/*
 * Checks the chess rules that need no window: the board changes made by each message, the board
 * restored after a reconnect, and the texts for the settlement. Most tests build a board, call an
 * entry of `changes` directly as if the message had arrived, and compare the fields. `setSession`
 * has to come before `TURN` where the turn number matters, because that handler compares the seat
 * with the player's own. Casts let the messages carry only the fields that the handlers read.
 */
import { expect, test } from 'vitest';
import { setSession } from '../demo/setSession.ts';
import { changes, emptyChessBoard } from './ChessBoard.ts';
import { resultTexts, winnerOf } from './chessSteps.ts';
import { runningClocks, stoppedClocks } from './clocks.ts';
import { AGREED, END_CODES, LAUNCH, messages, REQUESTER } from './messages.ts';
import { parseMove, parsePosition } from './notation.ts';
import { KIND, openingPosition, piecesOf, positionOf } from './position.ts';
import { restoreBoard } from './restoreBoard.ts';

const [RED_TURN, BLACK_TURN] = [0, 1];

// Each row holds the earlier position, the position sent by the server, the seat to move, and the
// expected last move as start and end. `null` stands for no move, which the board stores as -1 in
// both fields.
test.each([
  ['finds the opponent’s last move', 'K40 k49 r00', 'K40 k49 r05', RED_TURN, '00-05'],
  [
    'finds the opponent’s reply if both players have moved in the meantime',
    'K40 k49 R11 p36',
    'K40 k49 R15 p35',
    RED_TURN,
    '36-35',
  ],
  ['finds a capture by the opponent', 'K40 k49 R11 p17', 'K40 k49 R17', BLACK_TURN, '11-17'],
  ['keeps the known last move if there is no new one', 'K40 k49 R11', 'K40 k49 R11', BLACK_TURN, '10-11'],
  ['finds no last move if no earlier position is known', '', 'K40 k49 R11', BLACK_TURN, null],
])('after a reconnect, comparing the chess positions %s', (_, before, after, curruser, move) => {
  const playerArr = [{ time: 9 }, { time: 9 }];
  const message = { deskState: 30, curruser, chessType: 1, chessArr: piecesOf(parsePosition(after)), playerArr };
  const allChessData = before ? parsePosition(before) : positionOf([]);
  const last = parseMove('10-11');
  // The move 10-11 is the one known before the connection was lost. It may only survive when the
  // two positions show no newer move.
  const seen = { allChessData, lastMoveFrom: last.from, lastMoveQizi: last.to, operIndex: 7, isPlayed: true };
  const { lastMoveFrom, lastMoveQizi, operIndex } = restoreBoard(message as Parameters<typeof restoreBoard>[0], seen);
  const { from, to } = move ? parseMove(move) : { from: -1, to: -1 };
  // The number of the player's turn is kept, because the server may not send it a second time.
  expect([lastMoveFrom, lastMoveQizi, operIndex]).toEqual([from, to, 7]);
});

test('no player can move before the number of their turn has arrived, because the server would ignore the move', () => {
  setSession({ mySite: 1 });
  const board = { ...emptyChessBoard(), operIndex: 7 };
  changes[messages.OPT_ZHUANGCHU_PAI]!(board, { pSite: 0 });
  expect([board.canOperSite, board.canMoveSite]).toEqual([0, -1]);
  // With `chessType` 0 both clocks take `countdown`, so the empty `timeArr` isn't read. The
  // message changes `canOperSite` alone, which is why `canMoveSite` is still -1 afterwards.
  changes[messages.CLOCKS]!(board, { chessType: 0, pSite: 1, timeArr: [], countdown: 60 } as never);
  expect([board.canOperSite, board.canMoveSite]).toEqual([1, -1]);
  changes[messages.TURN]!(board, { pSite: 1, operIndex: 8 });
  expect([board.canMoveSite, board.operIndex]).toEqual([1, 8]);
});

test.each([
  ['their own turn keeps its number', 0, 8],
  ['the opponent’s turn sends 0, because the number of that turn isn’t theirs', 1, 0],
])('a player who moves again after taking back a move during %s', (_, turn, sentNumber) => {
  setSession({ mySite: 0 });
  const board = emptyChessBoard();
  changes[messages.STARTING_PIECES]!(board, { chessArr: piecesOf(parsePosition('K40 k49 R15')) } as never);
  // The player has seat 0, so a turn for seat 0 stores 8, while a turn for seat 1 stores 0.
  changes[messages.TURN]!(board, { pSite: turn, operIndex: 8 });

  // The rook went from (1, 1) to (1, 5). Six numbers mean that nothing was captured, so taking the
  // move back only returns the rook.
  const move = [1, 1, 1, 5, KIND.rook, 1].map((chessData) => ({ chessData }));
  const playerArr = [{ pSite: 0, LaunchOwn: REQUESTER }];
  const outcome = { playerArr, launchType: LAUNCH.regret, choessVal: AGREED, chessArr: [{ chessDateArr: move }] };
  changes[messages.REQUEST_RESULT]!(board, outcome as never);
  // Seat 0 made the request and gets the turn in both rows. `REQUEST_RESULT` leaves `operIndex`
  // alone, so the number is still the one that `TURN` stored.
  expect([board.canMoveSite, board.operIndex]).toEqual([0, sentNumber]);
});

test('a player who reconnects at the beginning of the next game sees no last move, because nobody has moved yet', () => {
  // The board still holds the end of the previous game, including a last move that ended on point
  // 5. This must not be carried over into the new opening position.
  const endOfLastGame = { ...emptyChessBoard(), allChessData: parsePosition('K40 k49 p05'), lastMoveQizi: 5 };
  const message = { deskState: 30, curruser: 0, chessType: 0, chessArr: piecesOf(openingPosition()), playerArr: [] };
  const board = restoreBoard(message as unknown as Parameters<typeof restoreBoard>[0], endOfLastGame);
  expect(board.lastMoveQizi).toBe(-1);
});

test('a player who reconnected before the first turn can resign once that turn begins', () => {
  const message = { deskState: 20, curruser: -1, chessType: 0, chessArr: piecesOf(openingPosition()), playerArr: [] };
  const board = restoreBoard(message as unknown as Parameters<typeof restoreBoard>[0], emptyChessBoard());
  expect(board.isPlayed).toBe(false);
  // `STARTING_PIECES` usually sets `isPlayed`, but this player missed it, so `TURN` has to set it
  // too.
  changes[messages.TURN]!(board, { pSite: 1, operIndex: 1 });
  expect(board.isPlayed).toBe(true);
});

test('the clock of a player whose time has run out shows 0', () => {
  const board = { ...emptyChessBoard(), clocks: stoppedClocks([0.4, 30]) };
  // Seat 1 wins, so the loser is seat 1 - 1 = 0. Its remaining 0.4 seconds become 0, and the
  // winner's 30 stay.
  changes[messages.Opt_END]!(board, { GameOverType: END_CODES.timeOut, winSite: 1 });
  expect(board.clocks.seconds).toEqual([0, 30]);
});

test('a clock corrected by the server keeps running', () => {
  const board = { ...emptyChessBoard(), clocks: runningClocks(stoppedClocks([50, 60]), 1) };
  // Only the entry of seat 1 is replaced. The clock of seat 0 stands still, so its 50 seconds are
  // unchanged.
  changes[messages.TIME_LEFT]!(board, { pSite: 1, leftTime: 30, timeStamp: 0 });
  expect(board.clocks).toMatchObject({ seconds: [50, 30], running: 1 });
});

test('the clocks stay stopped while the opponent considers a request, even if new times arrive', () => {
  const board = { ...emptyChessBoard(), isPauseTime: true };
  const timeArr = [{ countdown: 50 }, { countdown: 60 }];
  // A `chessType` other than 0 takes each player's own time from `timeArr`. The times are stored,
  // but `isPauseTime` keeps the clock of seat 1 from starting.
  changes[messages.CLOCKS]!(board, { chessType: 1, pSite: 1, timeArr } as never);
  expect(board.clocks).toMatchObject({ seconds: [50, 60], running: -1 });
});

// Each row holds the end code, the seat named by the server, the expected winner and the texts for
// seats 0 and 1. After a resignation won by seat 0, the text goes to the loser, seat 1; after a
// checkmate it goes to the winner.
test.each([
  [
    'the settlement shows a draw, even if the server names a winner',
    END_CODES.noCapture,
    0,
    -1,
    ['红方 和棋', '黑方 和棋'],
  ],
  ['the settlement only names the two sides if the server sends no reason for the end', 0, 0, 0, ['红方', '黑方']],
  ['the settlement shows a resignation', END_CODES.resigned, 0, 0, ['红方', '黑方 认输']],
  ['the settlement shows a checkmate', END_CODES.mate, 1, 1, ['红方', '黑方 绝杀']],
])('the result of a chess game is shown for both sides: %s', (_, GameOverType, winSite, winner, texts) => {
  expect(winnerOf({ GameOverType, winSite })).toBe(winner);
  expect(resultTexts(GameOverType, winner).map(({ strContent }) => strContent)).toEqual(texts);
});
