import { leaveRoom } from './place.ts';
import { newAccount, state } from './state.ts';
import type { LobbyParameters } from './tableRecords.ts';

/** What the client learns about the player's account, from the login on. */

/** The player has signed in. Returns whether another account was used before; nothing of it is kept then. */
export function signIn(uid: number): boolean {
  const isOtherAccount = state.myUid > 0 && state.myUid !== uid;
  if (isOtherAccount) {
    Object.assign(state, newAccount());
    leaveRoom();
  }

  state.myUid = uid;
  return isOtherAccount;
}

/** Sets the lobby that opens when the player leaves the next table; null for the hall. */
export function returnToLobby(parameters: LobbyParameters | null): void {
  state.enterGoldMainParms = parameters;
}
