/** Push message 113026: a player challenges the winner to another game. */
export interface Challenge {
  source_user_id: number;
  target_user_id: number;
  /** The mode of the match, as in `C10TTL_MODE`. */
  room_id: number;
  opt: number;
}

export const ChallengeStatus = { asked: 0, accepted: 1, refused: 2, cancelled: 3 } as const;
