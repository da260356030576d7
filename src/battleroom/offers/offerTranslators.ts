import type { BattleModel } from '../model/BattleModel.ts';
import { battleConnection } from '../net/BattleConnection.ts';
import type { BattleHandlers } from '../net/schema.ts';
import type { HandCards } from '../table/handCards.ts';
import { battle } from '../table/messages.ts';
import { type TableMessage, tableMessage } from '../table/tableMessages.ts';

/**
 * How long a player who has run out of coins may take to buy some, in seconds. Used if the server sends no deadline.
 */
const RECHARGE_SECONDS = 55;
/** The code for using no card. A server may leave it out when it confirms this choice. */
const NO_CARD = 1;

/**
 * Translates the server's messages about chosen cards, and about players who run out of coins, into messages for the
 * table.
 */
export const offerTranslators: BattleHandlers<[model: BattleModel], [], TableMessage[]> = {
  S2c_p_redouble: (model, { result: isAccepted, pid, rType }) =>
    isAccepted ? acceptCard(model, pid, 'redouble', rType || NO_CARD) : rejectCard(model, pid, 'redouble'),
  S2c_p_max: (model, { result: isAccepted, pid, uType }) =>
    isAccepted ? acceptCard(model, pid, 'upperlimit', uType || NO_CARD) : rejectCard(model, pid, 'upperlimit'),
  S2c_Need_recharge: (model, { pids, time }) => [
    tableMessage(battle.PLAYERS_RUINED, {
      seats: pids.map((id) => model.seatOf(id)),
      until: time || battleConnection.serverTime + RECHARGE_SECONDS,
    }),
  ],
  S2c_Gamer_end_game: (model, { p_id }) => [tableMessage(battle.PLAYER_GAVE_UP, { seat: model.seatOf(p_id) })],
  S2c_Gamer_charge_complete: (model, { p_id }) => [tableMessage(battle.PLAYER_RECHARGED, { seat: model.seatOf(p_id) })],
  S2c_Game_coin: (model, { all_player_gold }) => {
    for (const player of model.players) {
      player.gold = all_player_gold.find(({ id }) => id === player.id)?.gold ?? player.gold;
    }

    return [
      tableMessage(battle.BALANCES, {
        balances: model.players.map(({ uid, gold: cur_score }) => ({ uid, cur_score })),
      }),
    ];
  },
};

/** Stores the card that a player uses in this hand, and shows it to everybody. */
function acceptCard(model: BattleModel, playerId: number, card: keyof HandCards, code: number): TableMessage[] {
  const seat = model.seatOf(playerId);
  model.players[seat]![card] = code;
  return [tableMessage(battle.CARD_CHOSEN, { card, seat, code })];
}

/** Lets the player choose again if it was their own card. The server may leave out whose card it has rejected. */
function rejectCard(model: BattleModel, playerId: number, card: keyof HandCards): TableMessage[] {
  const seat = model.seatOf(playerId);
  const isOwnCard = seat < 0 || seat === model.own;
  return isOwnCard ? [tableMessage(battle.CARD_REJECTED, { card })] : [];
}
