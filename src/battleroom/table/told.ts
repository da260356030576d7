import type { Seat } from '../../table/protocol/seats.ts';
import type { BattleModel } from '../model/BattleModel.ts';
import { faceOf, otherSuit } from '../net/cards.ts';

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

/** A choice before the first discard begins. */
export function phase(model: BattleModel, name: string): Told[] {
  if (name === 'DiscardType') return [suits(model, 1, () => 0)];
  if (name !== 'ExchangeCards') return [];
  const paiArr = model.hand.slice(0, 3).map((card) => ({ paiVal: faceOf(card) }));
  return [[303, { changeProcess: 1, paiArr }]];
}
