/** The currencies of rewards and offers, as numbered by the server. */
export const Currency = { COINS: 0, CRYSTALS: 1 } as const;

/** The `kind` of an amount that `format` formats. */
export const AmountKind = { COINS: 1, CRYSTALS: 2 } as const;

export const currencyName = (currency: number): string => (currency === Currency.CRYSTALS ? '穗贝' : '金币');
