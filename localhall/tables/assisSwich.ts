import { PACKAGES } from '../packages.ts';
import type { TableRows } from '../resources.ts';

/** For each app package, the rooms in which an assistant can play for the player. */
export const assisSwich: TableRows<'assisSwich'> = {
  id: 'id',
  rows: PACKAGES.map((id) => ({ id, roomId: [1001, 1002, 1003] })),
};
