import type { RoomRow } from '../../../services/rooms/roomRows.ts';
import { CARD_SHAPES, EVENT_LEVEL, type ShapeName } from './roomCard.ts';

export const ROOM_GRID = { size: [980, 470], columns: 3, step: [322, 220] } as const;
/** Space above the first row of room cards and below the last one. */
const MARGIN = 14;
/** Returns the vertical position of the cards in the first row, measured from the upper edge of the list. */
const firstRowY = (shape: ShapeName) => -MARGIN - CARD_SHAPES[shape].size[1] / 2;

export interface CardPlace {
  row: RoomRow;
  shape: ShapeName;
  at: readonly [x: number, y: number];
}

/**
 * Returns the position of a room's card in the lobby. The last row is centered, and a single row is also centered
 * vertically.
 */
export function cardPosition(index: number, count: number): [x: number, y: number] {
  const { columns, size } = ROOM_GRID;
  const [columnWidth, rowHeight] = ROOM_GRID.step;

  const column = index % columns;
  const row = Math.floor(index / columns);
  const cardsInRow = Math.min(columns, count - row * columns);
  const x = (column - (cardsInRow - 1) / 2) * columnWidth;

  const isSingleRow = count <= columns;
  const top = isSingleRow ? -size[1] / 2 : firstRowY('wide');
  return [x, top - row * rowHeight];
}

/**
 * Up to three rooms get large cards in a single row. If there are more, an event's room gets a large card on the right,
 * and all other rooms get small cards.
 */
export function cardPlaces(rows: readonly RoomRow[]): CardPlace[] {
  const isSingleRow = rows.length <= ROOM_GRID.columns;
  const eventRoom = rows.findLast(({ roomlve }) => roomlve === EVENT_LEVEL);
  if (isSingleRow || !eventRoom) {
    const shape = isSingleRow ? 'tall' : 'wide';
    return rows.map((row, index) => ({ row, shape, at: cardPosition(index, rows.length) }));
  }

  // The small cards fill the first two of the three columns. If the last one is alone in its line, it is centered.
  const [columnWidth, rowHeight] = ROOM_GRID.step;
  const otherRooms = rows.filter((row) => row !== eventRoom);
  const smallCards = otherRooms.map((row, index): CardPlace => {
    const line = Math.floor(index / 2);
    const isAloneInLine = index === otherRooms.length - 1 && index % 2 === 0;
    const column = isAloneInLine ? 0.5 : index % 2;
    return { row, shape: 'wide', at: [(column - 1) * columnWidth, firstRowY('wide') - line * rowHeight] };
  });

  return [...smallCards, { row: eventRoom, shape: 'tall', at: [columnWidth, firstRowY('tall')] }];
}

/** Returns the height that the lobby's list needs for these room cards. */
export function heightOfCards(places: readonly CardPlace[]): number {
  // The vertical positions are negative, because they are measured from the upper edge of the list.
  const bottoms = places.map(({ shape, at: [, y] }) => -y + CARD_SHAPES[shape].size[1] / 2 + MARGIN);
  return Math.max(ROOM_GRID.size[1], ...bottoms);
}
