import { hub } from '../../hub.ts';
import { serverTime } from '../tools/serverTime.ts';
import { state } from './state.ts';

/** Forgets the record without telling anybody. */
export function resetExchangeData(): void {
  state.hasExchangeCode = false;
  state._currExchangeData = null;
}

/** Asks for the record until it is known, and again once it has run out. */
export function updateExchangeCode(): void {
  if (!state.exchangeCodeActived) return;
  const record = state._currExchangeData;
  const isOver = !!record && serverTime.now() / 1000 > record.expired;
  if (!hub.guidehelper.initExchange || isOver) hub.guidehelper.requestExchangeData();
}
