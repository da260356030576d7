import type { ABTESTTYPE } from '../constants/ABTESTTYPE.ts';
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
  storeIdentity(account.id || '', account.name || '');
}

export function beginDay(): void {
  state.isFirstLogin_day = true;
}

export function storeIdentity(card: string, name: string): void {
  state.card_ID = card;
  state.card_Name = name;
}

/** Whether the gift for merged accounts waits for the player. */
export function offerMergeGift(isOffered: boolean): void {
  state.isMergeUser = isOffered;
}

/** The creation of the account is only reported once. */
export function markCreationReported(): void {
  state.isSendCreateMessgae = true;
}

/** The new player has chosen their first game. */
export function endFirstGuide(): void {
  state.isFirstGuide = false;
}

export function storeTestGroups(groups: typeof state.group_data): void {
  state.group_data = groups;
}

export function applyTestGroups(testId: number, groups: Record<ABTESTTYPE, number>): void {
  state.char_id = testId;
  state.group_id = groups;
}

export function storeSeason(season: number): void {
  state.curSeason = season;
}

/** Stores when unlimited stamina ends, in seconds; 0 if the player has none. */
export function storeUnlimitedStamina(end: number): void {
  state.maxInfiniteExpire = end;
}

/** Sets whether recommended hands open automatically in this game. */
export function setAdviceWanted(field: 'dbxlTJpaiPop' | '_12xzTJpaiPop', isWanted: boolean): void {
  state[field] = isWanted;
}

// ---- the coin-room lobby

/** Sets the lobby that opens when the player leaves the next table; null for the hall. */
export function returnToLobby(parameters: LobbyParameters | null): void {
  state.enterGoldMainParms = parameters;
}

export function chooseRuleSet(rule: { gameid: number; ruleid: number } | null): void {
  state.selectedGameID = rule?.gameid ?? 0;
  state.selectedRuleID = rule?.ruleid ?? 0;
}

export function chooseLevel(level: number): void {
  state.selectedLevel = level;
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
