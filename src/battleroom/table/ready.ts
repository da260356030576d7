import { globalData } from '../../core/state/GlobalData.ts';
import { handOf, mayDiscard, wonTilesOf } from '../../table/board/Board.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import { markBestDiscards, updateReadyHand } from '../../table/client/turns.ts';
import { RED_DRAGON } from '../net/moves.ts';
import { bestDiscard, readyOptions } from '../rules/hints.ts';
import type { battleData } from './battleData.ts';
import { capFactorOf } from './handCards.ts';

/** Returns the highest factor that a win of the player can have in this room. */
function highestFactorOf(data: battleData): number {
  const { room } = data;
  if (!room?.cap) return Number.POSITIVE_INFINITY;
  return (room.cap / room.stake) * capFactorOf(data.cardsOf(globalData.mySite));
}

/**
 * Computes the tiles that the player's hand waits for, because the battle rooms' server doesn't send them. Skipped in
 * the turn of a player who has won, because they can't choose their discard any more.
 */
export function showReady(client: mjClientBase): void {
  const site = globalData.mySite;
  const ownSeat = client.board.seats[site];
  if (!ownSeat) return;

  // After a reconnect, the tiles that the player has given away are unknown until the exchange is over.
  const isHandKnown = handOf(ownSeat).every(({ value }) => value > 0);
  if (!isHandKnown) return;

  const hasWon = wonTilesOf(ownSeat).length > 0;
  if (hasWon && mayDiscard(ownSeat)) return;

  const tingArr = readyOptions(client.board, site, highestFactorOf(client.data as battleData));
  updateReadyHand(client, { site, tingflag: Number(tingArr.length > 0), CandachuNum: 0, tingArr });

  // Red dragons, which are wild, are never recommended. Compared with them, all other discards could seem the best.
  const plainOptions = tingArr.filter(({ chuPai: discard }) => discard > 0 && discard !== RED_DRAGON);
  markBestDiscards(client.data, plainOptions);
  const discard = bestDiscard(plainOptions);
  client.data.hand.recommended = handOf(ownSeat).filter(({ value }) => value === discard);
}
