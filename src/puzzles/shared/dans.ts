import { D, rowsOf } from '../../core/config/D.ts';
import type { Dan } from '../../hall/rooms/dan/danBadge.ts';

declare module '../../core/config/D.ts' {
  interface Tables {
    CSrankConfig: TenDanRow;
    RankrewardConfig: RankReward;
  }
}

/** A dan (skill rank) of the make-ten game, which has its own set of dans. */
interface TenDanRow {
  Id: number;
  /** The level that the dan belongs to, from 1 to 8. */
  danLV: number;
  danName: string;
  danIcon1: string;
  danIcon2: string;
  /** Points needed to get from this dan to the next one. */
  Need_Score: number;
}

/** The kinds of rankings that are rewarded when they are settled: by dan, by points and by time. */
export const SettledRanking = { season: 1, score: 2, time: 3 } as const;

/** The reward for a range of places in a ranking. */
export interface RankReward {
  id: number;
  /** A value of `SettledRanking`. */
  rankType: number;
  rank_title: string;
  itemId: number[];
  itemCount: number[];
}

const TOP_LEVEL = 8;
const STARS_PER_LEVEL = 5;
const MAX_STARS = 999;
/** The lowest place in the season's ranking that players are shown. */
const LAST_SHOWN_PLACE = 100;

/** Returns the row of a dan. The ID 0 stands for the first one. */
export const danOf = (danId: number): TenDanRow | undefined => D.CSrankConfig[danId || 1];

export const isMaxDan = (danId: number): boolean => danOf(danId)?.danLV === TOP_LEVEL;

/**
 * Returns the sum of the points needed to rise through all dans (skill ranks). On the top level, every further star
 * costs this many points.
 */
export const maxNeedScore = (): number =>
  rowsOf(D.CSrankConfig).reduce((sum, { Need_Score }) => sum + Math.max(0, Need_Score), 0);

/** Returns the points needed to get from a dan to the next one or, at the top, to the next star. */
export const neededScoreOf = (danId: number): number =>
  isMaxDan(danId) ? maxNeedScore() : (danOf(danId)?.Need_Score ?? 0);

/**
 * Returns the number of stars shown for a dan. Each dan has one star more than the one before it in the same level. At
 * the top, stars are earned with points.
 */
export function danIdToStarNum(danId: number, score: number): number {
  if (isMaxDan(danId)) return Math.min(Math.floor(score / maxNeedScore()) + 1, MAX_STARS);
  const indexInLevel = ((danId || 1) - 1) % STARS_PER_LEVEL;
  return indexInLevel + 1;
}

/** Returns what to show of a player's dan. `rank` is their place in the season's ranking, or 0. */
export function tenDanView(danId: number, score: number, rank = 0): Dan | null {
  const row = danOf(danId);
  if (!row) return null;

  const neededScore = neededScoreOf(danId);
  return {
    row,
    stars: danIdToStarNum(danId, score),
    part: Math.min(1, score / neededScore),
    progress: `${score}/${neededScore}`,
    place: rank >= 1 && rank <= LAST_SHOWN_PLACE ? `第${rank}名` : '',
  };
}
