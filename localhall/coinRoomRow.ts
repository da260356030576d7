import { roomRule } from './tables/roomRule.ts';

type Row = (typeof roomRule.rows)[number];

/** Returns the row of a coin room in the configuration table `roomRule`; undefined for any other room. */
export const coinRoomRow = (room: number) =>
  roomRule.rows.find(({ roomid }) => roomid === room) as { [Column in keyof Row]-?: NonNullable<Row[Column]> };
