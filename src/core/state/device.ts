import { state } from './state.ts';

/** What the client learns about the device and its connection, and which part of the client is open. */

/** The network delay that is shown without a connection, in milliseconds. */
const DELAY_WHEN_OFFLINE = 640;

export function storeStartInfo(info: Record<string, any>): void {
  state.START_INFO = info;
}

export function storeLocation(location: typeof state.ip_info): void {
  state.ip_info = location;
}

export function storeNetworkType(type: number): void {
  state.netType = type;
}

export function connect(): void {
  state.netState = true;
}

export function disconnect(): void {
  state.netState = false;
  state.netDelayTime = DELAY_WHEN_OFFLINE;
}

/** Stores how long a message takes in one direction, in milliseconds. */
export function storeDelay(ms: number): void {
  state.netDelayTime = ms;
}

/** The bundle that all tables need has loaded. */
export function countGameBundle(): void {
  state.packLoaded++;
}

export function setSceneLoading(isLoading: boolean): void {
  state.isLoadGameScence = isLoading;
}

/** The player enters or leaves a game with a scene of its own. */
export function setInThirdGame(isInside: boolean): void {
  state.isInThirdGame = isInside;
}

/** While the window of the themed summon is open, rewards appear in a popup of their own. */
export function setSummonOpen(isOpen: boolean): void {
  state.isSummonOpened = isOpen;
}

/** Players can enter promotion codes, or no longer. */
export function activateExchangeCode(isActive: boolean): void {
  state.exchangeCodeActived = isActive;
}
