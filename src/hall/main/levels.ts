import { D } from '../../core/config/D.ts';

declare module '../../core/config/D.ts' {
  interface AccountLevelRow {
    /** What the account has to have to reach the level. */
    exp?: number;
    /** Tells of what opens with the level; may hold tags. */
    unlockDes?: string;
  }
}

/** How far an account is on the way to its next level, from 0 to 1. */
export function levelProgress(level: number, exp: number): number {
  const next = D.accountLevel[level + 1]?.exp;
  const from = D.accountLevel[level]?.exp ?? 0;
  return next === undefined ? 1 : (exp - from) / (next - from);
}

/** Features that this level opens and the one before did not. */
export function newlyUnlocked(level: number): number[] {
  const [now, before] = [D.accountLevel[level], D.accountLevel[level - 1]];
  if (!now?.unlockDes || !before) return [];
  return (now.funcUnlock ?? []).filter((id) => !before.funcUnlock?.includes(id));
}
