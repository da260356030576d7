import * as account from './account.ts';
import * as computerPlayers from './computerPlayers.ts';
import * as currentTable from './currentTable.ts';
import * as dress from './dress.ts';
import * as exchangeCode from './exchangeCode.ts';
import * as place from './place.ts';
import * as rooms from './rooms.ts';
import * as serverClock from './serverClock.ts';
import { type newPlace, type newTable, state } from './state.ts';

/** Fields that say where the player is. They depend on each other, so `store` can't set them. */
type Place = Omit<ReturnType<typeof newPlace>, 'viewSite'> &
  Pick<typeof state, 'entergame' | 'deskPlayers' | 'matchID' | 'IsReplaying' | 'bfData'>;

/** The fields that `store` can set. */
type Detail = Omit<typeof state, 'myUid' | keyof Place | keyof ReturnType<typeof newTable>>;

const functions = {
  ...account,
  ...place,
  ...serverClock,
  ...currentTable,
  ...rooms,
  ...computerPlayers,
  ...dress,
  ...exchangeCode,

  /**
   * Returns a value that the native shell passed at start-up. Unused so far; for features that only exist in some
   * packages of the app.
   */
  getStartParamString(key: string): string {
    return state.START_INFO[key] ?? '1';
  },

  store(details: Partial<Detail>): void {
    Object.assign(state, details);
  },
};

/** Its setter checks and announces the new value, so it can be used everywhere. */
type Writable = 'currExchangeData';
type Session = Readonly<Omit<typeof state, Writable>> & Pick<typeof state, Writable>;

/** The shared state of the session and the table, with the functions that change it or work on it. */
export const globalData: Session & typeof functions = Object.assign(state, functions);
