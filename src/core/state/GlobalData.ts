import * as computerPlayers from './computerPlayers.ts';
import * as currentTable from './currentTable.ts';
import * as dress from './dress.ts';
import * as exchangeCode from './exchangeCode.ts';
import * as rooms from './rooms.ts';
import * as serverClock from './serverClock.ts';
import { state } from './state.ts';

/** The shared state of the session and the table, with the functions that work on it. */
export const globalData = Object.assign(state, {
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
});
