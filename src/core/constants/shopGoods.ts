/** Shop ids, used to request the goods of a shop. */
export const ShopType = {
  HotSell: 1,
  Role: 2,
  Makeup: 3,
  Goldbean: 4,
  Xianbean: 5,
  Item: 6,
  Vip: 7,
  Gift: 11,
  Expression: 10,
  QuickBuy: 14,
  Zhuli: 15,
  Guizu: 16,
  SuiBei: 13,
  VQItem: 20,
  QSLItem: 21,
  EJDiamond: 22,
  MonopolyItem: 23,
  c10Shop: 25,
  TaskShop: 31,
} as const;
export type ShopType = (typeof ShopType)[keyof typeof ShopType];

/** How goods are paid for. The large numbers stand for real money, or for goods that are earned instead of bought. */
export const ShopCurrency = {
  free: 0,
  diamond: 1,
  coin: 2,
  activity: 99995,
  share: 99997,
  ad: 99998,
  money: 99999, // in hundredths of a yuan
} as const;
export type ShopCurrency = (typeof ShopCurrency)[keyof typeof ShopCurrency];

/** Whether players pay with an item, such as coins. `currency` is then the id of that item. */
export const costsItem = (currency: number): boolean =>
  currency > ShopCurrency.free && currency < ShopCurrency.activity;

/**
 * Result of the check whether the player can buy something. Unused so far; for shops that explain why something can't
 * be bought.
 */
const BuyGoodsTestType = {
  OK: 1,
  Xianbean_Reject: 2, // the player has too few diamonds
  Other_Reject: 3,
} as const;
export type BuyGoodsTestType = (typeof BuyGoodsTestType)[keyof typeof BuyGoodsTestType];
