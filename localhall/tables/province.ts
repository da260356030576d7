import { PACKAGES } from '../packages.ts';
import type { TableRows } from '../resources.ts';
import { gameList } from './gameList.ts';

/** Offered before a player has chosen games himself: whether two, three or four meet, there is one for them. */
const FIRST = [4041, 1066, 4118, 4117, 4003];

/** The friends games of each package. */
export const province: TableRows<'province'> = {
  id: 'apkId',
  rows: PACKAGES.map((apkId) => ({
    apkId,
    // Features add theirs after this file was read.
    get gameId() {
      return [...new Set([...FIRST, ...gameList.rows.map(({ gameId }) => gameId)])];
    },
  })),
};
