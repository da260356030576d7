import type { Draft } from '../../table/protocol/layouts.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageId } from '../../table/protocol/TableMessages.ts';
import type { BattleModel } from '../model/BattleModel.ts';
import { convertSuit, faceOf } from '../net/cards.ts';
import { getArrThree } from '../rules/recommend.ts';
import { battle } from './messages.ts';

/** A message in the table's format. */
export type TableMessage = [id: number, message: object];

export const tableMessage = <L>(id: MessageId<L>, message: Draft<NoInfer<L>>): TableMessage => [id, message];

export const SEATS: readonly Seat[] = [0, 1, 2, 3];

export const toTile = (card: number, paiOwner: Seat, paiflg = 0) => ({
  paiVal: faceOf(card),
  paiflg,
  paiIndex: 0,
  paiOwner,
});

/** How long a text at a seat is shown, in seconds. */
const TEXT_SECONDS = 1.2;

/** Shows a text at the seats of some players. The next step would hide the text, so it waits for `seconds`. */
export const announcement = (
  model: BattleModel,
  ids: readonly number[],
  words = '',
  seconds = TEXT_SECONDS,
): TableMessage[] =>
  words ? [tableMessage(battle.ANNOUNCEMENT, { sites: ids.map((id) => model.seatOf(id)), words, seconds })] : [];

/** Creates the message for a move that a seat has made. */
export const moveMessage = (code: number, pSite: Seat, paiArr: readonly object[]): TableMessage => [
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

/** `dqProcess` 1 lets the players choose a suit to give up, 3 shows all their choices. */
export const suitsMessage = (
  { banker }: BattleModel,
  dqProcess: number,
  suitOfSeat: (seat: Seat) => number,
): TableMessage =>
  tableMessage(battle.GIVEN_UP_SUITS, {
    dqProcess,
    playerNum: SEATS.length,
    dqArr: SEATS.map((seat) => ({
      dqFlag: Number(suitOfSeat(seat) > 0),
      dqValue: convertSuit(suitOfSeat(seat)),
      lastPai: Number(seat === banker),
    })),
  });

/** Shows that the player has chosen a suit and waits for the others. */
export const suitChosenMessage = ({ own }: BattleModel): TableMessage =>
  tableMessage(battle.GIVEN_UP_SUITS, {
    dqProcess: 2,
    playerNum: SEATS.length,
    dqArr: SEATS.map((seat) => ({ dqFlag: Number(seat === own), dqValue: 0 })),
  });

/** The messages that let the player choose a card, by the server's name for the phase. */
const CARD_CHOICES: Record<string, typeof battle.REDOUBLE_OFFER | undefined> = {
  Redouble: battle.REDOUBLE_OFFER,
  UpperLimit: battle.UPPER_LIMIT_OFFER,
};

/** Starts a choice before the first discard. It can be made until `time`, in server time. */
export function phaseMessages(model: BattleModel, name: string, time: number): TableMessage[] {
  const choiceId = CARD_CHOICES[name];
  // Everybody sees at once which card a player has chosen, so nobody is marked as still choosing.
  const timerMessage: TableMessage = tableMessage(battle.CHOICE_STARTED, { until: time, isForAll: !choiceId });
  if (choiceId) return [timerMessage, tableMessage(choiceId, { until: time })];
  if (name === 'DiscardType') return [timerMessage, suitsMessage(model, 1, () => 0)];
  if (name !== 'ExchangeCards') return [];
  const paiArr = getArrThree(model.hand).map((card) => ({ paiVal: faceOf(card) }));
  return [timerMessage, tableMessage(battle.HUAN_SAN_Z, { changeProcess: 1, paiArr })];
}
