/**
 * Gives the states of a challenge the numbers 0 to 3.
 */
export const ChallengeStatus = { asked: 0, accepted: 1, refused: 2, cancelled: 3 } as const;
