import { PACKAGES } from '../packages.ts';
import type { TableRows } from '../resources.ts';
import { gameList } from './gameList.ts';

/** The friends games of each package. */
export const province: TableRows<'province'> = {
  id: 'apkId',
  rows: PACKAGES.map((apkId) => ({
    apkId,
    // Features add theirs after this file was read.
    get gameId() {
      return gameList.rows.map(({ gameId }) => gameId);
    },
  })),
};
