import { Hall } from '../../src/core/wire/hallMessages.ts';
import { cardsToCover, type Insurance, savedLoss } from '../../src/services/rooms/insurance.ts';
import { coinRoomRow } from '../coinRoomRow.ts';
import type { HallServer } from '../HallServer.ts';
import { refuse } from '../handler.ts';
import { type Player, playerData } from '../Players.ts';
import type { PlayerEvents } from '../playerEvents.ts';
import { RoomError } from '../tables/roomErrors.ts';
import { addItems, countOf } from './bagItems.ts';

interface LastLoss {
  room: number;
  /** The loss in the last hand. 0 if insurance cards have already refunded it. */
  loss: number;
  /** How much of the loss insurance cards have refunded. */
  refund?: number;
}

const lastLossOf = (player: Player) => playerData<LastLoss>(player, 'insurance', () => ({ room: 0, loss: 0 }));

export const events: PlayerEvents = {
  played: (_hall, player, { room }, score) => {
    Object.assign(lastLossOf(player), { room, loss: Math.max(0, -score), refund: 0 });
  },
};

/**
 * Refunds a part of the last hand's loss, once. Uses as many insurance cards as the loss takes, or all that the player
 * has.
 */
export function refundLoss(hall: HallServer, player: Player, room_id: number, currency: number): object {
  const lastHand = lastLossOf(player);
  const insurance: Insurance | undefined = coinRoomRow(room_id)?.noless;
  const hasLost = lastHand.room === room_id && !!lastHand.loss;
  if (!insurance || !hasLost) return refuse(RoomError.NOTHING_TO_INSURE);

  const [card] = insurance;
  const neededCards = cardsToCover(lastHand.loss, insurance);
  const usedCards = Math.min(neededCards, countOf(player, card));
  if (!usedCards) return refuse(RoomError.NO_CARDS);

  const refund = savedLoss(usedCards, lastHand.loss, insurance);
  Object.assign(lastHand, { loss: 0, refund });
  addItems(hall, player, [
    { prop_id: card, prop_num: -usedCards },
    { prop_id: currency, prop_num: refund },
  ]);
  hall.push(player.user_id, Hall.lossRefunded, { add_prop_num: refund });

  return {};
}

/**
 * Sends the refund of the last hand again to a player who returns to its settlement. Otherwise, the client would offer
 * insurance for a loss that has already been refunded.
 */
export function resendRefund(hall: HallServer, uid: number): void {
  const player = hall.players.find(uid);
  const refund = player && lastLossOf(player).refund;
  if (refund) hall.push(uid, Hall.lossRefunded, { add_prop_num: refund });
}
