import { TILE } from '../../table/protocol/common.ts';
import { flipped } from '../../table/protocol/flipped.ts';
import { i8, list, str } from '../../table/protocol/layouts.ts';

export const messages = flipped.with({
  300: { laiz: i8, paiflg: i8 },
  /** A hand was won: what everybody holds, and what the winners' hands are called, by seat. */
  322: {
    playerNum: i8,
    players: list({
      pSite: i8,
      handNum: i8,
      paiArr: list(TILE),
      lpaiVal: i8,
      lpaiflg: i8,
      angNum: i8,
      angArr: list(TILE),
    }),
    playerNum1: i8,
    huNames: list(str),
  },
});
