import type { Seat } from '../../table/protocol/seats.ts';
import type { BattleModel } from '../model/BattleModel.ts';
import { faceOf, otherSuit } from '../net/cards.ts';
import { getArrThree } from '../rules/recommend.ts';

/** A message as the table knows it. */
export type Told = [id: number, message: object];

/** What only this table is told, where the server's own number means something else here. */
export const OWN = { called: 660, history: 661, won: 662 } as const;

export const SEATS: readonly Seat[] = [0, 1, 2, 3];

export const tile = (card: number, paiOwner: Seat, paiflg = 0) => ({
  paiVal: faceOf(card),
  paiflg,
  paiIndex: 0,
  paiOwner,
});

/** Seconds for which words at a seat are read. */
const READ = 1.2;

/** Words that are called out for some players. What follows would take them away: it waits for so many seconds. */
export const called = (model: BattleModel, ids: readonly number[], words = '', seconds = READ): Told[] =>
  words ? [[OWN.called, { sites: ids.map((id) => model.seatOf(id)), words, seconds }]] : [];

/** Something that a seat has done. */
export const moved = (code: number, pSite: Seat, paiArr: readonly object[]): Told => [
  code,
  { pSite, paiNum: paiArr.length, paiArr, flgReconn: 0 },
];

export const seated = ({ players, own }: BattleModel): Told => [104, { players, own }];

export const trustees = ({ players }: BattleModel): Told => [
  506,
  { playerNum: players.length, playerArr: players.map(({ isEntrusted }) => ({ status: Number(isEntrusted), num: 0 })) },
];

/** 1 asks for the suit that is given up, 3 tells all of them. */
export const suits = ({ banker }: BattleModel, dqProcess: number, of: (seat: Seat) => number): Told => [
  315,
  {
    dqProcess,
    playerNum: SEATS.length,
    dqArr: SEATS.map((seat) => ({
      dqFlag: Number(of(seat) > 0),
      dqValue: otherSuit(of(seat)),
      lastPai: Number(seat === banker),
    })),
  },
];

/** That the player has chosen, and waits for the others. */
export const hasGivenUp = ({ own }: BattleModel): Told => [
  315,
  { dqProcess: 2, playerNum: SEATS.length, dqArr: SEATS.map((seat) => ({ dqFlag: Number(seat === own), dqValue: 0 })) },
];

/** Choices of cards, as the messages that answer them. */
const CARDS: Record<string, number | undefined> = { Redouble: 566, UpperLimit: 567 };

/** A choice before the first discard begins; it can be made until that time of the server's. */
export function phase(model: BattleModel, name: string, time: number): Told[] {
  const cards = CARDS[name];
  // Of cards everybody sees at once who has laid one.
  const timed: Told = [197, { until: time, isForAll: !cards }];
  if (cards) return [timed, [cards, { until: time }]];
  if (name === 'DiscardType') return [timed, suits(model, 1, () => 0)];
  if (name !== 'ExchangeCards') return [];
  const paiArr = getArrThree(model.hand).map((card) => ({ paiVal: faceOf(card) }));
  return [timed, [303, { changeProcess: 1, paiArr }]];
}
