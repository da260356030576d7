/** Why a player has got or lost something, as ids of the configuration table `reasonList`. */
export const ChangeReason = {
  PLAYED: 1,
  BOUGHT: 2,
  TASK: 3,
  USED: 4,
  MAIL: 5,
  LEVEL: 6,
  ACHIEVEMENT: 7,
  ACTIVITY: 8,
  VIP: 9,
  TOWN: 10,
  SUMMON: 11,
  TOURNAMENT: 12,
  NEW_PLAYER: 13,
} as const;
export type ChangeReason = (typeof ChangeReason)[keyof typeof ChangeReason];
