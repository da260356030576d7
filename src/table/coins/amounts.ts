import { BATTLE_CURRENCY, type Currency } from '../../core/config/currencies.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { amountOf } from '../../services/player/rewards/rewards.ts';
import { currencyOf } from '../../services/rooms/roomRows.ts';

/** Returns the currency in which players win and lose at the open table. */
export const tableCurrency = (): Currency =>
  globalData.isSongJingGame() ? BATTLE_CURRENCY : currencyOf(globalData.goldSiteID);

/** Formats an amount in the table's currency. Only negative amounts have a sign. */
export function formatAmount(value: number): string {
  const sign = value < 0 ? '-' : '';
  return sign + amountOf({ prop_id: tableCurrency().item, prop_num: Math.abs(value) });
}

export const formatWithCurrency = (value: number): string => formatAmount(value) + tableCurrency().name;

/** Formats an amount in the table's currency, with `+` or `-` unless it is 0. */
export const formatSigned = (score: number): string => `${score > 0 ? '+' : ''}${formatAmount(score)}`;
