import * as computerPlayers from './computerPlayers.ts';
import * as currentTable from './currentTable.ts';
import * as dress from './dress.ts';
import * as exchangeCode from './exchangeCode.ts';
import * as rooms from './rooms.ts';
import * as serverClock from './serverClock.ts';
import { state } from './state.ts';

const functions = {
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
};

/** Its setter checks and announces the new value, so it can be used everywhere. */
type Writable = 'currExchangeData';
type Session = Readonly<Omit<typeof state, Writable>> & Pick<typeof state, Writable>;

/**
 * The shared state of the session and the table, with the functions that work on it. Its fields are changed by the
 * functions in `account.ts`, `device.ts`, `place.ts` and `openTable.ts`.
 */
export const globalData: Session & typeof functions = Object.assign(state, functions);
