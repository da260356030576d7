import { ByteBuffer } from '../../src/core/wire/ByteBuffer.ts';
import {
  COVERED_FLAG,
  handOf,
  type SeatTiles,
  type Tile,
  TURNED_UP_FLAG,
  WILD_FLAG,
  wonTilesOf,
} from '../../src/table/board/Board.ts';
import type { Desk } from '../Desk.ts';
import type { Hand, NamedWin, Wins } from './Hand.ts';
import { worthText } from './resultMessages.ts';
import { openFourthTile, withCommonFlag } from './wonTiles.ts';

/** Takes the place of the hand's number in the file name of a summary. */
export const SUMMARY_INDEX = 10001;

/**
 * Writes how a hand ended for each seat, as the player's records show it. `readDetails` in the client reads this
 * format.
 */
export function writeSummary({ players }: Desk, hand: Hand, scores: readonly number[], wins: Wins): Uint8Array {
  const buffer = new ByteBuffer();
  buffer.writeInt8(hand.banker);
  buffer.writeInt8(players.length);

  for (const [seat, uid] of players.entries()) {
    buffer.writeInt8(seat);
    buffer.writeInt32(uid);
    writeSeat(buffer, hand, hand.board.seats[seat]!, resultLines(wins.get(seat), scores[seat] ?? 0));
  }

  return buffer.getData();
}

/**
 * Returns the lines that explain a player's result: the first pattern of a won hand, the other patterns with the
 * multiplier, and the score.
 */
function resultLines(win: NamedWin | undefined, score: number): string[] {
  const scoreText = score > 0 ? `+${score}` : `${score}`;
  if (!win) return ['', '', scoreText];

  const [firstPattern = '', ...otherPatterns] = win.names;
  return [firstPattern, [...otherPatterns, worthText(win)].join(' '), scoreText];
}

function writeSeat(buffer: ByteBuffer, hand: Hand, seatTiles: SeatTiles, lines: readonly string[]): void {
  writeTiles(buffer, hand, handOf(seatTiles));

  const [drawnTile] = seatTiles.drawn;
  const drawnValue = drawnTile ? hand.faceOf(drawnTile) : 0;
  const drawnFlag = 0;

  buffer.writeInt8(drawnValue);
  buffer.writeInt8(drawnFlag);
  buffer.writeInt8(seatTiles.melds.length);

  for (const meld of seatTiles.melds) {
    buffer.writeInt16(meld.code);
    writeTiles(buffer, hand, openFourthTile(meld.tiles));
  }

  const flowerCount = 0;
  buffer.writeUInt8(flowerCount);
  buffer.writeInt8(lines.length);
  for (const line of lines) buffer.writeString(line);

  writeTiles(buffer, hand, wonTilesOf(seatTiles));
}

/** The flags that all games have in common. The client would take any other for that of a wild tile. */
const COMMON_FLAGS: readonly number[] = [WILD_FLAG, TURNED_UP_FLAG, COVERED_FLAG];

function writeTiles(buffer: ByteBuffer, hand: Hand, tiles: readonly Tile[]): void {
  buffer.writeInt8(tiles.length);
  for (const tile of tiles) {
    const { flag } = withCommonFlag(tile, hand.board);
    buffer.writeInt8(hand.faceOf(tile));
    buffer.writeInt8(COMMON_FLAGS.includes(flag) ? flag : 0);
  }
}
