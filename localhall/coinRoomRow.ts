import { roomRule } from './tables/roomRule.ts';

/** The `roomRule` row of a coin room. */
export const coinRoomRow = (room: number) => roomRule.rows.find(({ roomid }) => roomid === room) as any;
