import type { Stop } from '../../engine/clock.ts';
import { eventMananger } from '../events/EventMananger.ts';
import { EventName } from '../events/EventName.ts';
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

  wake(): Stop {
    return eventMananger.AddListener(EventName.on_account_change, resetAccount);
  },
});

/** Resets the account's fields that the next login doesn't overwrite. */
function resetAccount(): void {
  exchangeCode.resetExchangeData();
  currentTable.clearProfitData();
  state.maxInfiniteExpire = 0;
  state.isFirstGuide = false;
  state.enterGoldMainParms = null;
}
