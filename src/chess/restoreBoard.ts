import type { Seat } from '../table/protocol/seats.ts';
import type { MessageOf } from '../table/protocol/TableMessages.ts';
import { type ChessBoard, emptyChessBoard } from './ChessBoard.ts';
import { clocksFor, runningClocks } from './clocks.ts';
import type { messages } from './messages.ts';
import { colorOf, colorOfSeat, otherColor, type Position, positionOf } from './position.ts';

/** The lowest values of `deskState` while the game is being played, and once it has ended. */
const PLAYING_STATE = 30;
const OVER_STATE = 60;

type KnownBoard = Pick<ChessBoard, 'allChessData' | 'lastMoveQizi' | 'lastMoveFrom' | 'operIndex' | 'isPlayed'>;

/**
 * Finds the last move by comparing the position with the one seen before. The move was made by the opponent of the
 * player whose turn it is. Returns no fields if it can't be found.
 */
function findLastMove(
  { allChessData: before, lastMoveQizi, lastMoveFrom, isPlayed: wasPlayed }: KnownBoard,
  after: Position,
  turn: Seat,
): Partial<KnownBoard> {
  const isUnchanged = after.every((code, point) => code === before[point]);
  if (isUnchanged) return { lastMoveQizi, lastMoveFrom };

  // If the game seen before had ended, this is another one.
  const isAnyoneInTurn = turn >= 0;
  if (!wasPlayed || !isAnyoneInTurn) return {};

  const opponentColor = otherColor(colorOfSeat(turn));
  const to = after.findIndex((code, point) => code !== before[point] && colorOf(code) === opponentColor);
  if (to < 0) return {};

  // The move began where the same piece used to be, on a point that is empty now.
  const movedPiece = after[to];
  const from = after.findIndex((code, point) => !code && before[point] === movedPiece);
  if (from < 0) return {};

  return { lastMoveQizi: to, lastMoveFrom: from };
}

/** Restores the table for a player who reconnects; `before` is what they saw last. */
export function restoreBoard(message: MessageOf<typeof messages.OPT_RECONECT>, before: KnownBoard): ChessBoard {
  const { deskState, curruser: turn, chessArr, chessType, playerArr } = message;
  const allChessData = positionOf(chessArr);
  const seconds = playerArr.map(({ time }) => time);
  return {
    ...emptyChessBoard(),
    allChessData,
    ...findLastMove(before, allChessData, turn),
    canOperSite: turn,
    canMoveSite: turn,
    // Keeps the known number of the player's turn, because the server may not send it again.
    operIndex: before.operIndex,
    isPlayed: deskState >= PLAYING_STATE && deskState < OVER_STATE,
    clocks: runningClocks(clocksFor(chessType, turn, seconds), turn),
  };
}
