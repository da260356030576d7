import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import { hub } from '../../hub.ts';

interface Currency {
  name: string;
  icon: string;
  /** Formats an amount in this currency, without a sign. */
  format(amount: number): string;
}

const COINS: Currency = { name: '金币', icon: 'art://item-coin', format: (amount) => dovTools.format(amount) };
const SECOND_CURRENCY: Currency = {
  name: '穗贝',
  icon: 'art://item-crystal',
  format: (amount) => dovTools.format(amount, 2, 2),
};
const BATTLE_CURRENCY: Currency = {
  name: '松晶',
  icon: 'art://item-pine-crystals',
  format: (amount) => hub.BattleUtils.numToTxtForM(amount),
};

/** Returns the currency in which players win and lose in the current room. */
function roomCurrency(): Currency {
  if (globalData.isSongJingGame()) return BATTLE_CURRENCY;
  return globalData.isSuibeiRule() ? SECOND_CURRENCY : COINS;
}

/** Formats an amount in the room's currency. Only negative amounts have a sign. */
export function formatAmount(value: number): string {
  const sign = value < 0 ? '-' : '';
  return sign + roomCurrency().format(Math.abs(value));
}

export const formatWithCurrency = (value: number): string => formatAmount(value) + roomCurrency().name;

/** Formats an amount in the room's currency, with `+` or `-` unless it is 0. */
export const formatSigned = (score: number): string => `${score > 0 ? '+' : ''}${formatAmount(score)}`;

/** Formats what a player has won or lost in a hand: coins with all digits, other currencies abbreviated. */
export function formatHandResult(score: number): string {
  if (roomCurrency() !== COINS) return formatSigned(score);
  const sign = score > 0 ? '+' : '';
  return sign + score.toLocaleString('en');
}

export const currencyIcon = (): string => roomCurrency().icon;
