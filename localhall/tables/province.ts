import { PACKAGES } from '../packages.ts';
import type { TableRows } from '../resources.ts';
import { gameList } from './gameList.ts';

/** Games offered to players who haven't chosen any yet. Some are for two, some for three and some for four players. */
const DEFAULT_GAMES = [4041, 1066, 4118, 4117, 4003];

/** The games for friend rooms in each package. */
export const province: TableRows<'province'> = {
  id: 'apkId',
  rows: PACKAGES.map((apkId) => ({
    apkId,
    // A getter, because features add their games after this file was loaded.
    get gameId() {
      return [...new Set([...DEFAULT_GAMES, ...gameList.rows.map(({ gameId }) => gameId)])];
    },
  })),
};
