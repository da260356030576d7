import type { Draft } from '../../table/protocol/layouts.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageId } from '../../table/protocol/TableMessages.ts';
import type { BattleModel } from '../model/BattleModel.ts';
import { convertSuit, faceOf } from '../net/cards.ts';
import { getArrThree } from '../rules/recommend.ts';
import type { HandCards } from './handCards.ts';
import { battle } from './messages.ts';

/** A message in the table's format. */
export type TableMessage = [id: number, message: object];

export const tableMessage = <L>(id: MessageId<L>, message: Draft<NoInfer<L>>): TableMessage => [id, message];

export const SEATS: readonly Seat[] = [0, 1, 2, 3];

/** Converts a card to a tile in a message. `paiOwner` is the seat that the tile comes from. */
export const toTile = (card: number, paiOwner: Seat, paiflg = 0) => ({
  paiVal: faceOf(card),
  paiflg,
  paiIndex: 0,
  paiOwner,
});

export type SentTile = ReturnType<typeof toTile>;

/** How long a text at a seat is shown, in seconds. */
const TEXT_SECONDS = 1;

/**
 * Returns the message that shows a text at the seats of the players with these ids, or an empty list if there is no
 * text. The next step would hide the text, so it waits for `seconds`.
 */
export const announcement = (
  model: BattleModel,
  ids: readonly number[],
  words = '',
  seconds = TEXT_SECONDS,
): TableMessage[] =>
  words ? [tableMessage(battle.ANNOUNCEMENT, { sites: ids.map((id) => model.seatOf(id)), words, seconds })] : [];

/** Creates the message for a move that a seat has made. */
export const moveMessage = (code: number, pSite: Seat, paiArr: readonly SentTile[]): TableMessage => [
  code,
  { pSite, paiNum: paiArr.length, paiArr, flgReconn: 0 },
];

export const seatsMessage = ({ players, own }: BattleModel): TableMessage =>
  tableMessage(battle.OPT_REFLASH_SITE, { players, own });

export const trusteesMessage = ({ players }: BattleModel): TableMessage =>
  tableMessage(battle.OPT_TUOGUAN, {
    playerNum: players.length,
    playerArr: players.map(({ isEntrusted }) => ({ status: Number(isEntrusted), num: 0 })),
  });

/** Values of `dqProcess`: the players choose a suit to give up, or all choices are revealed. */
export const SUIT_CHOICE = { open: 2, revealed: 3 } as const;

/** Reveals which suits the players have given up. */
export const suitsMessage = ({ banker }: BattleModel, suitOfSeat: (seat: Seat) => number): TableMessage =>
  tableMessage(battle.GIVEN_UP_SUITS, {
    dqProcess: SUIT_CHOICE.revealed,
    playerNum: SEATS.length,
    dqArr: SEATS.map((seat) => ({
      dqFlag: Number(suitOfSeat(seat) > 0),
      dqValue: convertSuit(suitOfSeat(seat)),
      lastPai: Number(seat === banker),
    })),
  });

/** Lets the player choose a suit to give up, unless they already have, and shows who else has chosen. */
export const suitProgressMessage = ({ suitChosenBy }: BattleModel): TableMessage =>
  tableMessage(battle.GIVEN_UP_SUITS, {
    dqProcess: SUIT_CHOICE.open,
    playerNum: SEATS.length,
    dqArr: SEATS.map((seat) => ({ dqFlag: Number(suitChosenBy.has(seat)), dqValue: 0 })),
  });

/** The bonus cards that players can choose, by the server's name for the phase. */
const CARDS_BY_PHASE: Record<string, keyof HandCards | undefined> = {
  Redouble: 'redouble',
  UpperLimit: 'upperlimit',
};

/**
 * Returns the messages that start a choice before the first discard. `phase` is the server's name for the choice, and
 * `until` its end in the server's time. Returns an empty list for all other phases.
 */
export function phaseMessages(model: BattleModel, phase: string, until: number): TableMessage[] {
  const card = CARDS_BY_PHASE[phase];
  if (card) {
    // Everybody sees at once which bonus card a player has chosen, so nobody is marked as still choosing.
    const timerMessage = tableMessage(battle.CHOICE_STARTED, { until, isForAll: false });
    return [timerMessage, tableMessage(battle.CARD_OFFER, { card, until })];
  }

  const timerMessage = tableMessage(battle.CHOICE_STARTED, { until, isForAll: true });
  if (phase === 'DiscardType') return [timerMessage, suitProgressMessage(model)];

  if (phase === 'ExchangeCards') {
    const recommended = getArrThree(model.hand).map((card) => ({ paiVal: faceOf(card) }));
    return [timerMessage, tableMessage(battle.HUAN_SAN_Z, { changeProcess: 1, paiArr: recommended })];
  }

  return [];
}
