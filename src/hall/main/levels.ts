import { D } from '../../core/config/D.ts';

declare module '../../core/config/D.ts' {
  interface AccountLevelRow {
    /** Total experience that an account needs for this level. */
    exp?: number;
    /** Describes what the level unlocks; may contain rich text tags. */
    unlockDes?: string;
  }
}

/** Returns an account's progress towards its next level, from 0 to 1. */
export function levelProgress(level: number, exp: number): number {
  const levelExp = D.accountLevel[level]?.exp ?? 0;
  const nextLevelExp = D.accountLevel[level + 1]?.exp;
  const isHighestLevel = nextLevelExp === undefined;
  return isHighestLevel ? 1 : (exp - levelExp) / (nextLevelExp - levelExp);
}

/**
 * Returns the features, as values of `FunctionType`, that are unlocked by this level, but not by the one before. Empty
 * if the level has no `unlockDes`.
 */
export function newlyUnlocked(level: number): number[] {
  const current = D.accountLevel[level];
  const previous = D.accountLevel[level - 1];
  if (!current?.unlockDes || !previous) return [];
  return (current.funcUnlock ?? []).filter((id) => !previous.funcUnlock?.includes(id));
}
