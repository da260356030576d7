/**
 * Indexes of `vipPower` in the row of a VIP level: first the balances to which the level tops up the player each day,
 * then its bonuses in percent.
 */
export const VipPower = {
  DAILY_COINS: 0,
  DAILY_CRYSTALS: 1,
  CHEAP_COINS: 2,
  COIN_PACKS: 4,
  PAYBACK: 8,
  OTHER_PACKS: 15,
  REBORN: 16,
  COMEBACK: 17,
} as const;
