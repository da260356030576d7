/** What `MatchGameRoundInfoDialog` announces between the tables of a tournament: the values of its option `type`. */
export const MatchNotice = { START: 0, END: 2, ROUND: 3, FINAL: 4, WAITING: 5, WHEEL: 6 } as const;
