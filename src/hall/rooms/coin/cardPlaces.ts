import type { RoomRow } from '../../../services/rooms/roomRows.ts';
import { placeInGrid } from '../../../ui/util/placeInGrid.ts';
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
 * Returns the position of a room's card in the lobby, measured from the middle of the list's upper edge. Each row is
 * centered, also if it isn't full. A single row is centered vertically, too.
 */
export function cardPosition(index: number, count: number): [x: number, y: number] {
  const { columns, size } = ROOM_GRID;
  const [columnWidth, rowHeight] = ROOM_GRID.step;

  const x = placeInGrid(index, count, columns).column * columnWidth;

  const isSingleRow = count <= columns;
  if (isSingleRow) return [x, -size[1] / 2];
  return [x, firstRowY('wide') - Math.floor(index / columns) * rowHeight];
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

  const otherRooms = rows.filter((row) => row !== eventRoom);
  const smallCards = otherRooms.map((row, index): CardPlace => {
    return { row, shape: 'wide', at: positionLeftOfEvent(index, otherRooms.length) };
  });

  const [columnWidth] = ROOM_GRID.step;
  return [...smallCards, { row: eventRoom, shape: 'tall', at: [columnWidth, firstRowY('tall')] }];
}

/**
 * Returns the position of a small card if the right one of the three columns belongs to an event's room. Each row then
 * has two cards: one in the left column, and one in the middle column, whose center is at 0.
 */
function positionLeftOfEvent(index: number, count: number): [x: number, y: number] {
  const [columnWidth, rowHeight] = ROOM_GRID.step;
  const row = Math.floor(index / 2);
  const y = firstRowY('wide') - row * rowHeight;

  const isInLeftColumn = index % 2 === 0;
  const isAloneInRow = isInLeftColumn && index === count - 1;
  if (isAloneInRow) return [-columnWidth / 2, y];
  return [isInLeftColumn ? -columnWidth : 0, y];
}

/** Returns the height that the lobby's list needs for these room cards. */
export function heightOfCards(places: readonly CardPlace[]): number {
  // The vertical positions are negative, because they are measured from the upper edge of the list.
  const bottoms = places.map(({ shape, at: [, y] }) => -y + CARD_SHAPES[shape].size[1] / 2 + MARGIN);
  return Math.max(ROOM_GRID.size[1], ...bottoms);
}
