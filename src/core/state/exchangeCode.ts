import { hub } from '../../hub.ts';
import { serverTime } from '../tools/serverTime.ts';
import { state } from './state.ts';

/**
 * Clears the player's promotion code without announcing it. Unused so far, because signing in to another account clears
 * it with all other data of the account.
 */
export function resetExchangeData(): void {
  state.hasExchangeCode = false;
  state._currExchangeData = null;
}

/** Requests the player's promotion code until it is known, and again once it has expired. */
export function updateExchangeCode(): void {
  if (!state.exchangeCodeActived) return;

  const record = state._currExchangeData;
  const isExpired = !!record && serverTime.now() / 1000 > record.expired;
  const isKnown = hub.guidehelper.initExchange;
  if (!isKnown || isExpired) hub.guidehelper.requestExchangeData();
}
