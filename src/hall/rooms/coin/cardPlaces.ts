import type { RoomRow } from '../../../services/rooms/roomRows.ts';
import { EVENT, SHAPES, type ShapeName } from './roomCard.ts';

export const ROOMS = { size: [980, 470], columns: 3, step: [322, 220] } as const;
/** Space above the first row and below the last. */
const MARGIN = 14;
const topOf = (shape: ShapeName) => -MARGIN - SHAPES[shape].size[1] / 2;

export interface CardPlace {
  row: RoomRow;
  shape: ShapeName;
  at: readonly [x: number, y: number];
}

/** Returns the position of a card. The last row is centred, and a single row is also centred vertically. */
export function placeOf(at: number, count: number): [x: number, y: number] {
  const { columns, step, size } = ROOMS;
  const row = Math.floor(at / columns);
  const inRow = Math.min(columns, count - row * columns);
  const top = count <= columns ? -size[1] / 2 : topOf('wide');
  return [((at % columns) - (inRow - 1) / 2) * step[0], top - row * step[1]];
}

/**
 * A few rooms get large cards in one row. With more rooms, an event's room gets a large card on the right, next to two
 * columns with the others.
 */
export function cardPlaces(rows: readonly RoomRow[]): CardPlace[] {
  const event = rows.findLast(({ roomlve }) => roomlve === EVENT);
  const { columns, step } = ROOMS;
  if (!event || rows.length <= columns) {
    const shape = rows.length <= columns ? 'tall' : 'wide';
    return rows.map((row, at) => ({ row, shape, at: placeOf(at, rows.length) }));
  }
  const others = rows.filter((row) => row !== event);
  const smallCards = others.map((row, at): CardPlace => {
    const column = at === others.length - 1 && at % 2 === 0 ? 0.5 : at % 2;
    return { row, shape: 'wide', at: [(column - 1) * step[0], topOf('wide') - Math.floor(at / 2) * step[1]] };
  });
  return [...smallCards, { row: event, shape: 'tall', at: [step[0], topOf('tall')] }];
}

/** Returns the height of a list with these cards. */
export function heightOf(places: readonly CardPlace[]): number {
  const bottoms = places.map(({ shape, at: [, y] }) => SHAPES[shape].size[1] / 2 - y + MARGIN);
  return Math.max(ROOMS.size[1], ...bottoms);
}
