import { ByteBuffer } from '../../../core/wire/ByteBuffer.ts';

export interface Tile {
  paiVal: number;
  paiflg: number;
}

export interface SeatDetails {
  site: number;
  uid: number;
  /** The hand tiles. `lpaiVal` and `lpaiflg` describe the winning one; `lpaiVal` is 0 if there is none. */
  showPaiArr: Tile[];
  lpaiVal: number;
  lpaiflg: number;
  cpgArr: { operCode: number; paiArr: Tile[] }[];
  buhuaArr: Tile[];
  /** Texts that explain the player's score. */
  desArr: string[];
  huPaiArr: Tile[];
}

/** How a hand ended for all players. */
export interface details_user {
  /** The banker's seat. */
  zhuangSite: number;
  playerNum: number;
  playerData: SeatDetails[];
}

/** Reads how a hand ended. Returns null unless the data is exactly one complete record. */
export function readDetails(bytes: Uint8Array): details_user | null {
  const buffer = new ByteBuffer(bytes);
  try {
    const zhuangSite = buffer.readInt8();
    const playerNum = buffer.readInt8();
    const playerData = readList(playerNum, () => readSeat(buffer));
    return buffer.getPos() === bytes.length ? { zhuangSite, playerNum, playerData } : null;
  } catch {
    // Reading has failed because the data is too short.
    return null;
  }
}

function readSeat(buffer: ByteBuffer): SeatDetails {
  const readTile = (): Tile => ({ paiVal: buffer.readInt8(), paiflg: buffer.readInt8() });
  const readTiles = () => readList(buffer.readInt8(), readTile);
  return {
    site: buffer.readInt8(),
    uid: buffer.readInt32(),
    showPaiArr: readTiles(),
    lpaiVal: buffer.readInt8(),
    lpaiflg: buffer.readInt8(),
    cpgArr: readList(buffer.readInt8(), () => ({ operCode: buffer.readInt16(), paiArr: readTiles() })),
    buhuaArr: readList(buffer.readUInt8(), readTile),
    desArr: readList(buffer.readInt8(), () => buffer.readString()),
    huPaiArr: readTiles(),
  };
}

function readList<T>(count: number, read: () => T): T[] {
  return Array.from({ length: Math.max(0, count) }, read);
}
