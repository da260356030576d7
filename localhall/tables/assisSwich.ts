import { PACKAGES } from '../packages.ts';
import type { TableRows } from '../resources.ts';
import { roomRule } from './roomRule.ts';

/** For each app package, the rooms in which an assistant can play for the player: all coin rooms. */
export const assisSwich: TableRows<'assisSwich'> = {
  id: 'id',
  rows: PACKAGES.map((id) => ({
    id,
    // A getter, because features add their rooms after this file was loaded.
    get roomId() {
      return roomRule.rows.map(({ roomid }) => Number(roomid));
    },
  })),
};
