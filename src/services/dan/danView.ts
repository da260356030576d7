import { D, rowsOf } from '../../core/config/D.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import type { Grade } from './DanManager.ts';

/** A dan tier, which is a player's rank in a game. Row of `VQrankConfig`. */
export interface DanRow {
  Id: number;
  /** The level that the tier belongs to. The top level has no upper limit. */
  danLV: number;
  danName: string;
  /** The pictures of the tier's badge in three sizes. */
  danIcon1: string;
  danIcon2: string;
  danIcon3: string;
  /** Points that fill the progress bar of the tier; -1 on the top level. */
  needScore: number;
}

/** Returns what screens show of a dan tier, or null if `VQrankConfig` has no such tier. 0 counts as the first one. */
export function danView(danId = 0, score = 0, sort = 0) {
  const { danManager } = hub;
  const row = D.VQrankConfig[danId || 1];
  if (!row) {
    log.error('配置获取异常', danId);
    return null;
  }

  const stars = danManager.danIdToStarNum(danId, score);
  if (!danManager.isMaxDan(danId)) return { row, stars, ...progressOf(score, row.needScore), place: '' };

  // On the top level, `score` contains the points of all stars. The progress bar only shows those towards the next one.
  const pointsPerStar = danManager.maxNeedScore;
  const progress = progressOf(score % pointsPerStar, pointsPerStar);
  return { row, stars, ...progress, place: sort ? `第${sort}名` : '' };
}

/** Returns which part of the progress bar is filled, from 0 to 1, and the text on it. */
const progressOf = (points: number, maxPoints: number) => ({
  part: Math.min(1, points / maxPoints),
  progress: `${points}/${maxPoints}`,
});

export type DanView = NonNullable<ReturnType<typeof danView>>;

/**
 * Returns the game in which the player has the highest dan tier. If tiers are equal, the better place in the game's
 * ranking decides; a missing place counts as the worst one.
 */
export function bestGrade(grades: readonly Grade[]): Grade {
  const placeIn = ({ cur_season }: Grade) => cur_season.sort || Number.POSITIVE_INFINITY;
  const isBetter = (grade: Grade, other: Grade) => {
    const tier = grade.cur_season.dan_id;
    const otherTier = other.cur_season.dan_id;
    if (tier !== otherTier) return tier > otherTier;
    return placeIn(grade) < placeIn(other);
  };

  return grades.reduce((best, grade) => (isBetter(grade, best) ? grade : best));
}

/**
 * The preferred game: the start button of the dan window opens it whenever possible, even if another game is selected
 * there.
 */
const LEADING_GAME = 4118;

/**
 * Returns the rule set that the start button of the dan window opens. It belongs to `LEADING_GAME` or, if that game has
 * no dan tiers or isn't offered, to the game selected in the window.
 */
export function rankedRule(shownGame: number) {
  const ruleOf = (game: number) => rowsOf(D.gameRule).find(({ gameid }) => gameid === game);

  const isLeadingGameRanked = !!D.VQrankgame[LEADING_GAME];
  const leadingRule = isLeadingGameRanked ? ruleOf(LEADING_GAME) : undefined;
  return leadingRule ?? ruleOf(shownGame);
}
