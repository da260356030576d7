/*
 * Defines the list row for a hand played in a coin room and fills it from a record. The result
 * word follows the recorded outcome, while the sign and color of the amount follow the score
 * alone. Filling a row requires a known room, so records have to go through `filterKnownRooms`
 * first.
 */
import { formatItemNum } from '../../../../core/tools/numbers.ts';
import { formatDate } from '../../../../core/tools/times.ts';
import { type GoldRecord, HandOutcome } from '../../../../core/wire/hall/coinRooms.ts';
import type { Node } from '../../../../engine/Node.ts';
import { showItemIcon } from '../../../../services/player/showItemIcon.ts';
import { roomRow } from '../../../../services/rooms/roomRows.ts';
import { image, leftAligned, text } from '../../../../ui/kit/elements/basic.ts';
import { rowCard } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';

const DRAW = { word: '平', color: '#8A7C72' };
const WIN = { word: '胜', color: '#D8442C' };
const LOSS = { word: '负', color: '#5A6C9E' };
/**
 * Any other outcome yields undefined here, and `showRecord` then falls back to the draw style.
 */
const RESULT_STYLES: Record<number, typeof DRAW | undefined> = { [HandOutcome.WON]: WIN, [HandOutcome.LOST]: LOSS };

export const recordItem = rowCard(
  { size: [760, 72] },
  {
    'result@Label': text('', { at: [-336, 0], font: 'title', fontSize: 34 }),
    'gamename@Label': text('', { at: [-288, 0], ...leftAligned(244, 36), fontSize: 26, weight: 700 }),
    'time@Label': text('', { at: [70, 0], fontSize: 22, color: INK.second }),
    'item@Sprite': image('art://item-coin', { at: [214, 0], size: [32, 32] }),
    'itemnum@Label': text('', { at: [240, 0], ...leftAligned(128, 36), fontSize: 26, weight: 900 }),
  },
);

/**
 * A score of 0 gets the draw color, although `showRecord` puts a plus sign before it.
 */
function scoreColor(score: number): string {
  if (score === 0) return DRAW.color;
  return score > 0 ? WIN.color : LOSS.color;
}

/** Fills a list row with a hand played in a coin room. */
export function showRecord(node: Node, { result, room_id, end_time, score, consume_type }: GoldRecord): void {
  const parts = fieldsOf(node, recordItem);

  const resultStyle = RESULT_STYLES[result] ?? DRAW;
  parts.result.text = resultStyle.word;
  parts.result.color = resultStyle.color;

  // The assertion relies on `filterKnownRooms`. With an unknown room id, reading the names below
  // would throw.
  const room = roomRow(room_id)!;
  parts.gamename.text = `${room.rulename ?? ''} ${room.roomname ?? ''}`;
  // `end_time` is in seconds, so it is converted to milliseconds for formatting.
  parts.time.text = formatDate('yyyy/MM/dd   hh:mm:ss', end_time * 1000);

  // The winner of a hand may still end up with a loss, so the color depends on the score.
  parts.itemnum.color = scoreColor(score);
  // The sign is written separately and the number is formatted without it. A score of -1500
  // becomes a minus sign followed by the formatted 1500, and 0 gets a plus sign.
  const sign = score >= 0 ? '+' : '-';
  parts.itemnum.text = sign + formatItemNum(consume_type, Math.abs(score));
  void showItemIcon(parts.item, consume_type);
}

/** Leaves out hands from rooms that no longer exist, because they have no name to show. */
export const filterKnownRooms = (records: readonly GoldRecord[] = []) =>
  records.filter(({ room_id }) => roomRow(room_id));
