import { messages } from '../../table/flow/messages.ts';
import type { Field } from '../../table/protocol/layouts.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { BattleModel } from '../model/BattleModel.ts';
import type { Draw, Win } from './crazyHours.ts';
import type { HandCards } from './handCards.ts';

/** A field of a message that never leaves the client. */
const local = <T>(): Field<T> => ({
  none: undefined as T,
  read: () => {
    throw new Error('this message is never received');
  },
  write: () => {
    throw new Error('this message is never sent');
  },
});

const CHOICE = { until: local<number>() };
/** The kind of a bonus card: one that multiplies the player's wins, or one that raises the payout cap. */
const CARD = { card: local<keyof HandCards>() };

/**
 * Messages for the table of a battle room. The client creates them from those of the battle rooms' server, so that the
 * table works like any other blood battle in which winners play on. They are never sent.
 */
// biome-ignore format: a table
export const battle = messages.with({
  OPT_INIT: {},
  OPT_REFLASH_SITE: { players: local<BattleModel['players']>(), own: local<Seat>() },
  /** `thinkTime`: when each seat's time to think began, in seconds. */
  OPT_RECONECT: { ...messages.layouts.OPT_RECONECT, thinkTime: local<number[]>() },
  /** Computes the tiles that the player's hand waits for. */
  OPT_TINGDATA: {},
  /** The player's possible moves. `until` is in milliseconds. */
  OPT_OPERLIST: { ...messages.layouts.OPT_OPERLIST, ...CHOICE },
  /** `givenTiles`: the values of the tiles, if the player gives them away. Those of the other players aren't known. */
  HUAN_SAN_Z_REPLY: { ...messages.layouts.HUAN_SAN_Z_REPLY, givenTiles: local<readonly number[]>() },
  /** What each player has won or lost in the hand. */
  HAND_RESULT: [176, { bills: local<readonly { pid: number; win_gold: number }[]>() }],
  BALANCES: [181, { balances: local<{ uid: number; cur_score: number }[]>() }],
  /** A player who has run out of coins gives up, or has bought some. */
  PLAYER_GAVE_UP: [194, { seat: local<Seat>() }],
  PLAYER_RECHARGED: [195, { seat: local<Seat>() }],
  /**
   * Players can make a choice before the first discard. If `isForAll` is true, the other players are marked as choosing
   * until all have chosen.
   */
  CHOICE_STARTED: [197, { ...CHOICE, isForAll: local<boolean>() }],
  /** These players have run out of coins, and have some time to buy more. */
  PLAYERS_RUINED: [199, { ...CHOICE, seats: local<readonly Seat[]>() }],
  PLAYER_LEFT: [475, { uid: local<number>() }],
  /** The player may choose a bonus card of this kind. */
  CARD_OFFER: [566, { ...CHOICE, ...CARD }],
  /** A player has chosen a bonus card, or none. */
  CARD_CHOSEN: [568, { ...CARD, seat: local<Seat>(), code: local<number>() }],
  /** The server has rejected the player's bonus card. */
  CARD_REJECTED: [569, CARD],
  /** In the crazy hours, the last phase of a hand, several players draw, discard and win at once. */
  CRAZY_WINS: [650, { wins: local<readonly Win[]>() }],
  CRAZY_HOURS_STARTED: [652, {}],
  CRAZY_DRAWS: [653, { draws: local<readonly Draw[]>(), left: local<number>() }],
  /** Shows a text at the seats of some players. */
  ANNOUNCEMENT: [660, { sites: local<readonly Seat[]>(), words: local<string>(), seconds: local<number>() }],
  /** All payments made before the player reconnected. */
  PAYMENT_HISTORY: [661, { payments: local<readonly { scores: readonly number[]; text: string }[]>() }],
  /** Several wins on the same discard. */
  SHARED_WIN: [662, { wins: local<readonly object[]>() }],
  /** The banker's additional tile at the end of the deal. They can't discard yet. */
  FIRST_DRAW: [663, messages.layouts.OPT_MO_PAI],
});
