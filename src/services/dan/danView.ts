import { D, rowsOf } from '../../core/config/D.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import type { Grade } from './DanManager.ts';

/** A dan of the table, as it is shown. */
export interface DanRow {
  Id: number;
  /** The level; the top one has no end. */
  danLV: number;
  danName: string;
  /** Names of its badge in three sizes. */
  danIcon1: string;
  danIcon2: string;
  danIcon3: string;
  /** Fills the bar; -1 on the top level. */
  needScore: number;
}

/** What every screen shows of a dan; null for one that the table lacks. 0 counts as the first. */
export function danView(danId = 0, score = 0, sort = 0) {
  const { danManager } = hub;
  const row = D.VQrankConfig[danId || 1];
  if (!row) {
    log.error('配置获取异常', danId);
    return null;
  }
  const isTop = danManager.isMaxDan(danId);
  const full = isTop ? danManager.maxNeedScore : row.needScore;
  const done = isTop ? score % full : score;
  return {
    row,
    stars: danManager.danIdToStarNum(danId, score),
    part: Math.min(1, done / full),
    progress: `${done}/${full}`,
    place: isTop && sort ? `第${sort}名` : '',
  };
}

export type DanView = NonNullable<ReturnType<typeof danView>>;

/** The highest dan, and of equal ones the better place; a game without one wasn't played yet. */
export function bestGrade(grades: readonly Grade[]): Grade {
  const placeIn = ({ cur_season }: Grade) => cur_season.sort || Number.POSITIVE_INFINITY;
  return grades.reduce((best, grade) => {
    const higher = grade.cur_season.dan_id - best.cur_season.dan_id;
    return higher > 0 || (!higher && placeIn(grade) < placeIn(best)) ? grade : best;
  });
}

/** The ranked game that a quick start leads to, whichever is shown. */
const LEADING_GAME = 4118;

/** What a quick start plays; where the leading game has no dan tiers or isn't offered, the one that is shown. */
export function rankedRule(shown: number) {
  const ruleOf = (game: number) => rowsOf(D.gameRule).find(({ gameid }) => gameid === game);
  return (D.VQrankgame[LEADING_GAME] && ruleOf(LEADING_GAME)) ?? ruleOf(shown);
}
