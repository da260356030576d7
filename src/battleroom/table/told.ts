import type { Seat } from '../../table/protocol/seats.ts';
import type { BattleModel } from '../model/BattleModel.ts';
import { faceOf, otherSuit } from '../net/cards.ts';
import { getArrThree } from '../rules/recommend.ts';

/** A message as the table knows it. */
export type Told = [id: number, message: object];

export const SEATS: readonly Seat[] = [0, 1, 2, 3];

export const tile = (card: number, paiOwner: Seat, paiflg = 0) => ({
  paiVal: faceOf(card),
  paiflg,
  paiIndex: 0,
  paiOwner,
});

/** Something that a seat has done. */
export const moved = (code: number, pSite: Seat, paiArr: readonly object[]): Told => [
  code,
  { pSite, paiNum: paiArr.length, paiArr, flgReconn: 0 },
];

export const seated = ({ players }: BattleModel): Told => [104, { players }];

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

/** Choices of cards, as the messages that answer them. */
const CARDS: Record<string, number | undefined> = { Redouble: 566, UpperLimit: 567 };

/** A choice before the first discard begins; it can be made until that time of the server's. */
export function phase(model: BattleModel, name: string, time: number): Told[] {
  const cards = CARDS[name];
  if (cards) return [[cards, { until: time }]];
  if (name === 'DiscardType') return [suits(model, 1, () => 0)];
  if (name !== 'ExchangeCards') return [];
  const paiArr = getArrThree(model.hand).map((card) => ({ paiVal: faceOf(card) }));
  return [[303, { changeProcess: 1, paiArr }]];
}
