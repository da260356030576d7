import { ByteBuffer } from '../../src/core/wire/ByteBuffer.ts';
import { handOf } from '../../src/table/board/Board.ts';
import type { Desk } from '../Desk.ts';
import type { Hand } from './Hand.ts';

/** Takes the place of the hand's number in the file name of a summary. */
export const SUMMARY = 10001;

/** Writes how a hand ended for each seat, as the player's records show it. */
export function writeSummary(
  { players }: Desk,
  { board, banker }: Hand,
  scores: number[],
  texts: string[],
): Uint8Array {
  const buffer = new ByteBuffer();
  const writeTiles = (list: readonly { value: number; flag?: number }[]) => {
    buffer.writeInt8(list.length);
    for (const { value, flag = 0 } of list) {
      buffer.writeInt8(value);
      buffer.writeInt8(flag);
    }
  };
  buffer.writeInt8(banker);
  buffer.writeInt8(players.length);
  for (const [site, uid] of players.entries()) {
    const seat = board.seats[site]!;
    buffer.writeInt8(site);
    buffer.writeInt32(uid);
    writeTiles(handOf(seat));
    buffer.writeInt8(seat.drawn[0]?.value ?? 0);
    buffer.writeInt8(0);
    buffer.writeInt8(seat.melds.length);
    for (const meld of seat.melds) {
      buffer.writeInt16(meld.code);
      writeTiles(meld.tiles);
    }
    buffer.writeUInt8(0);
    const score = scores[site] ?? 0;
    const lines = [texts[site] ?? '', score ? `${score > 0 ? '+' : ''}${score}` : ''];
    buffer.writeInt8(lines.length);
    for (const line of lines) buffer.writeString(line);
    buffer.writeInt8(0);
  }
  return buffer.getData();
}
