import { globalData } from '../core/state/GlobalData.ts';
import { type Board, emptyBoard } from '../table/board/Board.ts';
import type { Seat } from '../table/protocol/seats.ts';
import { defineHandlers, type Handlers, type MessageOf } from '../table/protocol/TableMessages.ts';
import { type Clocks, clocksFor, pausedClocks, runningClocks, stoppedClocks } from './clocks.ts';
import { AGREED, END_CODES, LAUNCH, messages, REQUESTER } from './messages.ts';
import { codeOf, movePiece, type Piece, type Position, pointAt, positionOf } from './position.ts';

/** State of a chess table: pieces and clocks in place of tiles, and what the players request of each other. */
export interface ChessBoard extends Board {
  allChessData: Position;
  /** The seat whose turn it is; -1 for none. */
  canOperSite: Seat;
  /**
   * The seat that can make a move now, or -1. When a player's clock starts, the `TURN` message that allows the move may
   * not have arrived yet.
   */
  canMoveSite: Seat;
  /** The number of the player's turn, which has to be sent with the move; 0 during the opponent's turn. */
  operIndex: number;
  /** Where the last move ended, and where it began; -1 at the start and after moves have been taken back. */
  lastMoveQizi: number;
  lastMoveFrom: number;
  /** True while a player is considering a request and the clocks are stopped. */
  isPauseTime: boolean;
  /** True from the start of a game to its end. */
  isPlayed: boolean;
  clocks: Clocks;
}

/** Makes it this seat's turn, so that it can move at once. For -1, nobody can. */
function setTurn(board: ChessBoard, seat: Seat): void {
  board.canOperSite = seat;
  board.canMoveSite = seat;
}

export const emptyChessBoard = (): ChessBoard => ({
  ...emptyBoard(2),
  allChessData: positionOf([]),
  canOperSite: -1,
  canMoveSite: -1,
  operIndex: -1,
  lastMoveQizi: -1,
  lastMoveFrom: -1,
  isPauseTime: false,
  isPlayed: false,
  clocks: stoppedClocks(),
});

/** How many numbers describe a move without a capture. Any further numbers describe the captured piece. */
const PLAIN_MOVE_LENGTH = 6;

const readPiece = ([X_AXIS = 0, Y_AXIS = 0, Val = 0, Color = 0]: readonly number[]): Piece => {
  return { X_AXIS, Y_AXIS, Val, Color };
};

/** Decodes the numbers of a move; see `messages.MOVE`. */
function readMove(numbers: readonly number[]) {
  const [fromX = 0, fromY = 0] = numbers;
  const piece = readPiece(numbers.slice(2, PLAIN_MOVE_LENGTH));
  const isCapture = numbers.length > PLAIN_MOVE_LENGTH;
  return {
    from: pointAt(fromX, fromY),
    to: pointAt(piece.X_AXIS, piece.Y_AXIS),
    piece,
    taken: isCapture ? readPiece(numbers.slice(PLAIN_MOVE_LENGTH)) : null,
  };
}

export const moveOf = ({ chessArr }: MessageOf<typeof messages.MOVE>) => readMove(chessArr.map(({ paiVal }) => paiVal));

/** Returns the moves that are taken back by an agreed request, the last one first; none for any other outcome. */
export function takenBackMoves({ launchType, choessVal, chessArr }: MessageOf<typeof messages.REQUEST_RESULT>) {
  const areMovesTakenBack = launchType === LAUNCH.regret && choessVal === AGREED;
  if (!areMovesTakenBack) return [];
  return chessArr.map(({ chessDateArr }) => readMove(chessDateArr.map(({ chessData }) => chessData)));
}

/** Returns the seat that has made a request, such as taking back a move; -1 if there is none. */
export const requestingSeat = (players: readonly { pSite: Seat; LaunchOwn: number }[]): Seat =>
  players.find(({ LaunchOwn }) => LaunchOwn === REQUESTER)?.pSite ?? -1;

/** How each message changes the board. */
export const changes: Handlers<ChessBoard> = defineHandlers(messages, {
  /** Names the player who starts. They can't move until the `TURN` message has arrived. */
  OPT_ZHUANGCHU_PAI: (board, { pSite }) => {
    board.canOperSite = pSite;
  },

  STARTING_PIECES: (board, { chessArr }) => {
    board.allChessData = positionOf(chessArr);
    board.isPlayed = true;
  },

  REQUEST: (board, { launchType }) => {
    // A resignation needs no answer.
    const needsAnswer = launchType === LAUNCH.regret || launchType === LAUNCH.draw;
    if (!needsAnswer) return;
    board.isPauseTime = true;
    board.clocks = pausedClocks(board.clocks);
  },

  REQUEST_RESULT: (board, message) => {
    board.isPauseTime = false;
    // Stops the clocks first, so that the time used until now counts. They may still be running, because a resignation,
    // for example, doesn't stop them.
    board.clocks = runningClocks(pausedClocks(board.clocks), board.canOperSite);

    const takenBack = takenBackMoves(message);
    if (!takenBack.length) return;

    for (const { from, to, taken } of takenBack) {
      // Moves the piece back, and puts a captured piece back in its place.
      const position = [...movePiece(board.allChessData, to, from)];
      if (taken) position[to] = codeOf(taken);
      board.allChessData = position;
    }

    board.lastMoveQizi = -1;
    board.lastMoveFrom = -1;
    // The player who has taken back a move makes another one instead.
    setTurn(board, requestingSeat(message.playerArr));
  },

  CLOCKS: (board, { chessType, pSite, timeArr, countdown }) => {
    const seconds = chessType ? timeArr.map((player) => player.countdown) : [countdown, countdown];
    const clocks = clocksFor(chessType, pSite, seconds);

    board.canOperSite = pSite;
    board.clocks = board.isPauseTime ? clocks : runningClocks(clocks, pSite);
  },

  TIME_LEFT: (board, { pSite, leftTime }) => {
    const { seconds } = pausedClocks(board.clocks);
    seconds[pSite] = leftTime;
    board.clocks = runningClocks({ ...board.clocks, seconds }, board.clocks.running);
  },

  MOVE: (board, message) => {
    const { from, to, piece } = moveOf(message);
    const position = [...board.allChessData];
    position[from] = 0;
    position[to] = codeOf(piece);

    board.allChessData = position;
    board.lastMoveQizi = to;
    board.lastMoveFrom = from;
    // Nobody can move until the next `TURN` message.
    setTurn(board, -1);
  },

  TURN: (board, { pSite, operIndex }) => {
    setTurn(board, pSite);
    // The number of the opponent's turn isn't valid for this player's next move, and the server may not send another one.
    board.operIndex = pSite === globalData.mySite ? operIndex : 0;
    // A player who reconnected before the first turn hasn't been notified that the game has started.
    board.isPlayed = true;
  },

  Opt_END: (board, { GameOverType, winSite }: Pick<MessageOf<typeof messages.Opt_END>, 'GameOverType' | 'winSite'>) => {
    const clocks = pausedClocks(board.clocks);
    // Sets the loser's clock to 0. The server's clock is slightly ahead, so the last second would otherwise remain.
    const loserSite = 1 - winSite;
    if (GameOverType === END_CODES.timeOut) clocks.seconds[loserSite] = 0;

    board.clocks = clocks;
    board.isPauseTime = false;
    board.isPlayed = false;
    setTurn(board, -1);
  },
});
