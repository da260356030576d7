import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { CardBoard } from '../board/CardBoard.ts';
import type { guandanMsg } from '../messages/guandanMsg.ts';
import { guandan, playToBeat } from '../rules/CardGame.ts';
import { idsOf } from '../rules/cardIds.ts';

/**
 * Restarts the current turn, because the possible plays depend on level and wild cards. After a reconnect these only
 * arrive once the turn has begun.
 */
function restartTurn(board: CardBoard): void {
  if (board.turn) board.turn = { ...board.turn };
}

export function setLevel(
  board: CardBoard,
  { one_jipai, two_jipao, curr_jipai }: MessageOf<typeof guandanMsg.LEVELS>,
): void {
  board.levels = [one_jipai, two_jipao];
  board.level = curr_jipai;
  rankLastPlay(board);
  restartTurn(board);
}

/** Ranks the last play again, because after a reconnect it arrives before the current level. */
function rankLastPlay(board: CardBoard): void {
  if (!board.last) return;
  const { site } = board.last;
  const played = board.seats[site]?.played;
  if (played) board.last = playToBeat(guandan, board, played.res, played.cards, site);
}

export function setWild(board: CardBoard, { laiziArr }: MessageOf<typeof guandanMsg.WILD_CARDS>): void {
  board.wild = idsOf(laiziArr.map(({ laizi }) => laizi));
  restartTurn(board);
}

export function setPlace(board: CardBoard, { pSite, rank }: MessageOf<typeof guandanMsg.PLAYER_FINISHED>): void {
  const seat = board.seats[pSite];
  if (seat) seat.place = rank;
}

export function clearSeat(board: CardBoard, { pSite }: MessageOf<typeof guandanMsg.SEAT_CLEARED>): void {
  const seat = board.seats[pSite];
  if (seat) Object.assign(seat, { played: null, word: null });
}
