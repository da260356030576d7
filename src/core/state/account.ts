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

/** The session on the socket has ended or begins again. */
export function endLogin(): void {
  state.loginState = false;
}

/** The login on the socket is complete. */
export function completeLogin(
  isFirst: boolean,
  account: { is_real: number; id?: string; name?: string; register_time: number },
): void {
  state.isFirstLogin = isFirst;
  // A reconnect doesn't end the guide for new players.
  state.isFirstGuide ||= isFirst;
  state.loginState = true;
  state.card_RealName = account.is_real;
  state.register_time = account.register_time;
  state.card_ID = account.id || '';
  state.card_Name = account.name || '';
}

/** What is independent of the login and of the place where the player is. */
type AccountData = Omit<ReturnType<typeof newAccount>, 'myUid' | 'loginState' | 'entergame'>;

/** Stores what has become known about the account, or what the player has chosen. It is kept until another one signs in. */
export function storeAccount(data: Partial<AccountData>): void {
  Object.assign(state, data);
}

/** Sets the lobby that opens when the player leaves the next table; null for the hall. */
export function returnToLobby(parameters: LobbyParameters | null): void {
  state.enterGoldMainParms = parameters;
}

/** Stores level and experience after a hand; before the first hand since the player sat down, also those before it. */
export function storeExperience(level: number, exp: number, before: { level: number; exp: number }): void {
  if (state.gold_profit_initLevel < 0) {
    state.gold_profit_initLevel = before.level;
    state.gold_profit_initExp = before.exp;
  }

  state.gold_profit_nowLevel = level;
  state.gold_profit_nowExp = exp;
}
