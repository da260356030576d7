import { globalData } from '../../../core/state/GlobalData.ts';

/** The currencies of rewards and offers, as numbered by the server. */
export const Currency = { COINS: 0, CRYSTALS: 1 } as const;

/** The `kind` of an amount that `format` formats. */
export const AmountKind = { COINS: 1, CRYSTALS: 2 } as const;

/** The `unitStyle` with which `format` always uses the largest unit: 2.34亿 instead of 23457万. */
export const LARGEST_UNIT = 2;

/** Returns the currency that an item stands for, such as an item that goods contain. */
export const currencyOfItem = (itemId: number): number =>
  itemId === globalData.secondGoldID ? Currency.CRYSTALS : Currency.COINS;

/** Returns an amount as players see it. They see a multiple of the stored amount of crystals. */
export const displayedAmount = (amount: number, currency: number): number =>
  currency === Currency.CRYSTALS ? amount * globalData.ratio : amount;

export const currencyName = (currency: number): string => (currency === Currency.CRYSTALS ? '穗贝' : '金币');
