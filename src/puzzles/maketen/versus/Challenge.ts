/** Push 113026: somebody wants another game against who has won. */
export interface Challenge {
  source_user_id: number;
  target_user_id: number;
  /** The level of the fight. */
  room_id: number;
  opt: number;
}

export const OPT = { asked: 0, accepted: 1, refused: 2, cancelled: 3 } as const;
