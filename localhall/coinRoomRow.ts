import { roomRule } from './tables/roomRule.ts';

type Row = (typeof roomRule.rows)[number];

/**
 * Returns the row of a coin room in the configuration table `roomRule`; undefined for any other room. The type leaves out
 * that the row or columns can be missing, because most callers know that they exist.
 */
export const coinRoomRow = (room: number) =>
  roomRule.rows.find(({ roomid }) => roomid === room) as { [Column in keyof Row]-?: NonNullable<Row[Column]> };
