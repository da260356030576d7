import { D } from '../../../core/config/D.ts';
import type { DanView } from '../../../services/dan/danView.ts';
import type { UserData } from '../../../services/player/UserData.ts';
import { vipNumber } from '../../../services/player/vipNumber.ts';

/** A player's progress on one of the ladders: account level, VIP level, town or dan (the player's rank). */
export interface LadderProgress {
  name: string;
  now: number;
  /** Amount needed for the next rung; 0 at the highest account or VIP level. */
  need: number;
}

export function accountProgress({ account_level: level, account_exp: experience }: UserData): LadderProgress {
  const name = `${level}级`;
  const levelStart = D.accountLevel[level]?.exp ?? 0;
  const nextLevelStart = D.accountLevel[level + 1]?.exp;
  if (nextLevelStart === undefined) return { name, now: 0, need: 0 };
  return { name, now: experience - levelStart, need: nextLevelStart - levelStart };
}

/** Returns the progress to the next VIP level: the amount paid, in yuan. */
export function vipProgress({ vip_level: level, vip_exp: paidCents }: UserData): LadderProgress {
  const name = `VIP${vipNumber(level)}`;
  const nextLevel = D.vipGrow[level + 1];
  if (!nextLevel) return { name, now: 0, need: 0 };
  return { name, now: paidCents / 100, need: nextLevel.vipValue / 100 };
}

export interface Town {
  city_grade: number;
  user_grade: number;
  total_grade: number;
}

/** Number of stars in the first street, which is shown while the town is locked. */
const FIRST_STREET_STARS = 15;

export function townProgress(town: Town | null): LadderProgress {
  if (!town) return { name: '未解锁', now: 0, need: FIRST_STREET_STARS };
  return { name: `${town.city_grade}级`, now: town.user_grade, need: town.total_grade };
}

export function danProgress({ row, stars, progress }: DanView): LadderProgress {
  const [now, need] = progress.split('/').map(Number) as [number, number];
  return { name: `${row.danName} x${stars}`, now, need };
}
