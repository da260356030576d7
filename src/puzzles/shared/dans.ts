import { D, rowsOf } from '../../core/config/D.ts';
import type { Dan } from '../../hall/rooms/dan/danBadge.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    CSrankConfig: TenDanRow;
    RankrewardConfig: RankReward;
  }
}

/** A dan of the make-ten game, which has a ladder of its own. */
export interface TenDanRow {
  Id: number;
  /** The level; the top one has no end. */
  danLV: number;
  danName: string;
  danIcon1: string;
  danIcon2: string;
  /** Points from here to the next dan. */
  Need_Score: number;
}

/** What a band of places brings in a ranking: 1 of the season, 2 by points, 3 by time. */
export interface RankReward {
  id: number;
  rankType: number;
  rank_title: string;
  itemId: number[];
  itemCount: number[];
}

const TOP_LEVEL = 8;
const STARS = 5;
const MOST_STARS = 999;
const LAST_PLACE = 100;

/** 0 counts as the first. */
export const danOf = (danId: number): TenDanRow | undefined => D.CSrankConfig[danId || 1];

export const isMaxDan = (danId: number): boolean => danOf(danId)?.danLV === TOP_LEVEL;

/** What all dans together need: one star on the top level. */
export const maxNeedScore = (): number =>
  rowsOf(D.CSrankConfig).reduce((sum, { Need_Score }) => sum + Math.max(0, Need_Score), 0);

export const needOf = (danId: number): number => (isMaxDan(danId) ? maxNeedScore() : (danOf(danId)?.Need_Score ?? 0));

export function danIdToStarNum(danId: number, score: number): number {
  if (isMaxDan(danId)) return Math.min(Math.floor(score / maxNeedScore()) + 1, MOST_STARS);
  return (danId || 1) % STARS || STARS;
}

export function tenDanView(danId: number, score: number, sort = 0): Dan | null {
  const row = danOf(danId);
  if (!row) return null;
  const need = needOf(danId);
  return {
    row,
    stars: danIdToStarNum(danId, score),
    part: Math.min(1, score / need),
    progress: `${score}/${need}`,
    place: sort >= 1 && sort <= LAST_PLACE ? `第${sort}名` : '',
  };
}
