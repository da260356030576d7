/**
 * Values of the option `type` of `MatchGameRoundInfoDialog`, which says what the dialog announces during a tournament.
 */
export const MatchNotice = { START: 0, END: 2, ROUND: 3, FINAL: 4, WAITING: 5, WHEEL: 6 } as const;
