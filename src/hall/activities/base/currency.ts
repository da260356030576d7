/** The currencies of rewards and offers, as numbered by the server. */
export const Currency = { COINS: 0, CRYSTALS: 1 } as const;

export const currencyName = (currency: number): string => (currency === Currency.CRYSTALS ? '穗贝' : '金币');
