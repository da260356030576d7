import { type Desk, deskOf } from '../Desk.ts';
import type { HallServer } from '../HallServer.ts';
import { refuse } from '../handler.ts';
import { addItems, countOf } from '../handlers/bagItems.ts';
import { COINS, DIAMONDS } from '../items.ts';
import type { Player } from '../Players.ts';
import { flhscost } from '../tables/flhscost.ts';
import { RoomError } from '../tables/roomErrors.ts';
import { ElementDesk } from './ElementDesk.ts';

/** The error for a player who can't summon more element cards; the table shows a text of its own for it. */
const NO_MORE_SUMMONS = 1113003;

const gameAt = (desk: Desk | undefined) => (desk?.game instanceof ElementDesk ? desk.game : null);

/** Gives the player another element card. The first one in a hand is free. */
export function summon(hall: HallServer, player: Player): object {
  const desk = deskOf(hall, player);
  const game = gameAt(desk);
  if (!desk || !game) return refuse(RoomError.NO_SUCH_DESK);
  if (!game.canSummon) return refuse(RoomError.NO_SUMMONS_NOW);

  const seat = desk.players.indexOf(player.user_id);
  const { hand } = game;
  if (!hand.hasSummonsLeft(seat)) return refuse(NO_MORE_SUMMONS);
  if (!hand.hasRoomForCard(seat)) return refuse(RoomError.TOO_MANY_ELEMENT_CARDS);

  const { costtype, costItemCount = 0 } = flhscost.rows.find(({ roomid }) => roomid === desk.room) ?? {};
  const prop_id = costtype === DIAMONDS ? DIAMONDS : COINS;
  const price = hand.freeSummonsLeft(seat) ? 0 : costItemCount;

  // What the hand has cost the player so far is still part of their balance, but can't be spent.
  const pendingLoss = prop_id === COINS ? Math.min(0, desk.unsettledAmount(player.user_id)) : 0;
  const availableAmount = countOf(player, prop_id) + pendingLoss;
  if (availableAmount < price) return refuse(RoomError.NOT_ENOUGH);

  if (price) addItems(hall, player, [{ prop_id, prop_num: -price }]);
  hand.summon(seat);

  return {};
}
