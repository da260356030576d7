import { ByteBuffer } from '../../core/wire/ByteBuffer.ts';
import { type Body, bytesOf, type Draft, i16, list, readBody, str, u8 } from '../protocol/layouts.ts';

const TILE = { val: u8, flg: u8 };

/** The best hand that somebody has won with, as it is kept with his record. */
const BEST_HAND = {
  len: i16,
  handspainum: u8,
  handspaiArr: list(TILE),
  lpaiVal: u8,
  lpaiflg: u8,
  cpgNum: u8,
  cpgArr: list({ operCode: i16, painum: u8, paiArr: list(TILE) }),
  buhuaNum: u8,
  buhuaArr: list(TILE),
  txt: str,
};

export type BestHand = Body<typeof BEST_HAND>;

/** Null for what can't be read, and where there is none. */
export function decodePaiData(hex: string | undefined): BestHand | null {
  const bytes = (hex?.match(/../g) ?? []).map((pair) => Number.parseInt(pair, 16));
  try {
    const hand = bytes.length ? readBody(BEST_HAND, new ByteBuffer(new Uint8Array(bytes))) : null;
    return hand && hand.len > 0 ? hand : null;
  } catch {
    return null;
  }
}

export const encodePaiData = (hand: Draft<typeof BEST_HAND>): string =>
  Array.from(bytesOf(BEST_HAND, { len: 1, ...hand }), (byte) => byte.toString(16).padStart(2, '0')).join('');

/** The tiles that stood in the hand, without the one that won; wild ones first, then by value. */
export function standing({ handspaiArr, lpaiVal }: BestHand): BestHand['handspaiArr'] {
  const tiles = [...handspaiArr];
  const last = tiles.findIndex(({ val }) => val === lpaiVal);
  if (last >= 0) tiles.splice(last, 1);
  return tiles.sort((a, b) => b.flg - a.flg || a.val - b.val);
}
