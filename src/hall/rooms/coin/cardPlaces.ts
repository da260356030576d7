import type { RoomRow } from '../../../services/rooms/roomRows.ts';
import { CARD_SHAPES, EVENT_LEVEL, type ShapeName } from './roomCard.ts';

export const ROOM_GRID = { size: [980, 470], columns: 3, step: [322, 220] } as const;
/** Space above the first row of room cards and below the last one. */
const MARGIN = 14;
const topOf = (shape: ShapeName) => -MARGIN - CARD_SHAPES[shape].size[1] / 2;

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
  const { columns, step, size } = ROOM_GRID;
  const row = Math.floor(index / columns);
  const rowLength = Math.min(columns, count - row * columns);
  const top = count <= columns ? -size[1] / 2 : topOf('wide');
  return [((index % columns) - (rowLength - 1) / 2) * step[0], top - row * step[1]];
}

/**
 * Up to three rooms get large cards in a single row. If there are more, an event's room gets a large card on the right,
 * and all other rooms get small cards.
 */
export function cardPlaces(rows: readonly RoomRow[]): CardPlace[] {
  const event = rows.findLast(({ roomlve }) => roomlve === EVENT_LEVEL);
  const { columns, step } = ROOM_GRID;
  if (!event || rows.length <= columns) {
    const shape = rows.length <= columns ? 'tall' : 'wide';
    return rows.map((row, index) => ({ row, shape, at: cardPosition(index, rows.length) }));
  }

  const others = rows.filter((row) => row !== event);
  const smallCards = others.map((row, index): CardPlace => {
    const isAloneInLine = index === others.length - 1 && index % 2 === 0;
    const column = isAloneInLine ? 0.5 : index % 2;
    const line = Math.floor(index / 2);
    return { row, shape: 'wide', at: [(column - 1) * step[0], topOf('wide') - line * step[1]] };
  });

  return [...smallCards, { row: event, shape: 'tall', at: [step[0], topOf('tall')] }];
}

/** Returns the height that the lobby's list needs for these room cards. */
export function heightOfCards(places: readonly CardPlace[]): number {
  const bottoms = places.map(({ shape, at: [, y] }) => CARD_SHAPES[shape].size[1] / 2 - y + MARGIN);
  return Math.max(ROOM_GRID.size[1], ...bottoms);
}
