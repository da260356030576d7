import { D } from '../../../core/config/D.ts';
import type { DanView } from '../../../services/dan/danView.ts';
import type { UserData } from '../../../services/player/UserData.ts';
import { vipNumber } from '../../../services/player/vipNumber.ts';

/** A player's progress on one of the ladders: account level, VIP level, town or dan. */
export interface LadderProgress {
  name: string;
  now: number;
  /** Amount needed for the next rung; 0 at the top of the ladder. */
  need: number;
}

const AT_THE_TOP = { now: 0, need: 0 };

export function accountProgress({ account_level: level, account_exp: exp }: UserData): LadderProgress {
  const next = D.accountLevel[level + 1]?.exp;
  const from = D.accountLevel[level]?.exp ?? 0;
  return { name: `${level}级`, ...(next === undefined ? AT_THE_TOP : { now: exp - from, need: next - from }) };
}

/** The progress is the amount paid, in yuan. */
export function vipProgress({ vip_level: level, vip_exp: now }: UserData): LadderProgress {
  const next = D.vipGrow[level + 1];
  return { name: `VIP${vipNumber(level)}`, ...(next ? { now: now / 100, need: next.vipValue / 100 } : AT_THE_TOP) };
}

export interface Town {
  city_grade: number;
  user_grade: number;
  total_grade: number;
}

export function townProgress(town: Town | null): LadderProgress {
  if (!town) return { name: '未解锁', now: 0, need: 15 };
  return { name: `${town.city_grade}级`, now: town.user_grade, need: town.total_grade };
}

export function danProgress({ row, stars, progress }: DanView): LadderProgress {
  const [now, need] = progress.split('/').map(Number) as [number, number];
  return { name: `${row.danName} x${stars}`, now, need };
}
