/*
 * Serves the player's past exchanges, or demands a new login when `userId` and `token` match
 * nobody.
 */
import { type ApiCalls, deny, LOG_IN_AGAIN } from '../apiCall.ts';
import { exchangesOf } from '../handlers/exchange.ts';

export const calls: ApiCalls = {
  getExchanges: ({ player }) => (player ? { data: exchangesOf(player).past } : deny(LOG_IN_AGAIN, '请重新登录')),
};
