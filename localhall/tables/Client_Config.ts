import { ActiveType } from '../../src/core/constants/ActiveType.ts';
import type { TableRows } from '../resources.ts';

/** Activities that are hidden where nothing may be sold for money. */
const SALES: (keyof typeof ActiveType)[] = [
  'ActTypeFirstPay',
  'ActTypeFirstPayGift',
  'ActTypeCheapbean',
  // This also hides packs of double cards for diamonds, but players can still buy the number that they need for a hand.
  'ActTypeMonthCard',
  'ActTypeSurpriseGift',
  'ActTypeTofraGift',
  'ActTypeDressExperience',
  'ActTypeDiscountGift',
  'ActTypeC10NewGift',
  'ActTypePayBackDouble_New',
];

export const Client_Config: TableRows<'Client_Config'> = {
  id: 'id',
  rows: [
    // The room that the hall's quick start tries first for players who haven't played yet.
    { id: 1, globalInt32: 1011 },
    { id: 6, globalArry: SALES.map((name) => ActiveType[name]) },
    // Quick top-ups that are offered to players who lack diamonds.
    { id: 7, globalArry: [151, 152] },
  ],
};
