/** Whether the player can claim a reward. Most messages contain these numbers. */
export const ClaimState = { NOT_YET: 0, CLAIMABLE: 1, CLAIMED: 2 } as const;
export type ClaimState = (typeof ClaimState)[keyof typeof ClaimState];

export function claimStateOf({ isReached, isClaimed }: { isReached: boolean; isClaimed: boolean }): ClaimState {
  if (isClaimed) return ClaimState.CLAIMED;
  return isReached ? ClaimState.CLAIMABLE : ClaimState.NOT_YET;
}

/** Some activities send 1 for `NOT_YET`, 2 for `CLAIMABLE` and 3 for `CLAIMED`. If the number is missing, it is 0. */
export const fromOneBased = (sentState = 0): ClaimState => Math.max(0, sentState - 1) as ClaimState;
export const toOneBased = (state: ClaimState): number => state + 1;
