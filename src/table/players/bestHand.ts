import { ByteBuffer } from '../../core/wire/ByteBuffer.ts';
import { type Body, type Draft, encodeBody, i16, list, readBody, str, u8 } from '../protocol/layouts.ts';

const TILE = { val: u8, flg: u8 };

const HAND_FIELDS = {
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

/** The best hand that a player has won with, as stored with their record. */
const BEST_HAND = { len: i16, ...HAND_FIELDS };

export type BestHand = Body<typeof BEST_HAND>;

/** Reads hexadecimal text with two digits per byte. */
export const parseHex = (hex: string) =>
  new ByteBuffer(Uint8Array.from(hex.match(/../g) ?? [], (pair) => Number.parseInt(pair, 16)));

const EMPTY_HAND = encodeBody(HAND_FIELDS, {});

/** Reads a player's best hand from binary data. If its length is 0, no data follows and the hand is empty. */
export function readHand(buffer: ByteBuffer): BestHand {
  const len = buffer.readInt16();
  const fields = len > 0 ? buffer : new ByteBuffer(EMPTY_HAND);
  return { len, ...readBody(HAND_FIELDS, fields) };
}

/** Decodes a player's best hand from hexadecimal text. Returns null if the text is missing or can't be read. */
export function decode_danFan(hex: string | undefined): BestHand | null {
  try {
    return hex ? readHand(parseHex(hex)) : null;
  } catch {
    return null;
  }
}

/** Like `decode_danFan`, but also returns null for an empty hand. */
export function decodePaiData(hex: string | undefined): BestHand | null {
  const hand = decode_danFan(hex);
  return hand && hand.len > 0 ? hand : null;
}

/** Encodes a hand as hexadecimal text, which `decodePaiData` can read. */
export function encodePaiData(hand: Draft<typeof BEST_HAND>): string {
  const bytes = encodeBody(BEST_HAND, { len: 1, ...hand });
  return Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
}

/**
 * Returns the tiles of a best hand, without its melds and the winning tile: wild tiles first, then by value. With
 * `isLaidOut`, the tiles keep their order.
 */
export function standingTiles(bestHand: BestHand, isLaidOut = false): BestHand['handspaiArr'] {
  const { handspaiArr: tilesWithWinningOne, lpaiVal: winningValue } = bestHand;
  const tiles = [...tilesWithWinningOne];
  const winningIndex = tiles.findIndex(({ val: value }) => value === winningValue);
  if (winningIndex >= 0) tiles.splice(winningIndex, 1);
  if (isLaidOut) return tiles;

  // Wild tiles have a higher flag than others.
  return tiles.sort((a, b) => b.flg - a.flg || a.val - b.val);
}
