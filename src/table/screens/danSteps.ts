import { clamp } from '../../engine/math.ts';

/** How a hand has changed a player's dan (rank), their points in it, and their position in the ranking, from 0. */
export interface GradeChange {
  old_dan_id: number;
  old_score: number;
  old_rank: number;
  cur_dan_id: number;
  cur_score: number;
  cur_rank: number;
  change_exp: number;
}

/**
 * One movement of the bar that shows a player's progress within a dan (rank) or, in the top dan, within one of its
 * stars.
 */
export interface DanStep {
  dan: number;
  /** The score at which the current star of the top dan (rank) starts; 0 in all other dans. */
  starStart: number;
  /**
   * Scores at which the movement of the bar starts and ends, counted from `starStart`. The bar is full at `fullScore`.
   */
  from: number;
  to: number;
  fullScore: number;
}

export interface DanRules {
  isTop(dan: number): boolean;
  /** Returns the score at which the bar for this dan, which is a player's rank, is full. */
  fullScoreOf(dan: number): number;
}

/**
 * Returns the movements of the progress bar after a hand: one or, if the player reaches another dan (rank) or star,
 * several.
 */
export function danSteps(change: GradeChange, rules: DanRules): DanStep[] {
  return change.cur_dan_id === change.old_dan_id ? stepsWithinDan(change, rules) : stepsToOtherDan(change, rules);
}

/**
 * Returns the steps for a player whose dan (rank) has changed: the bar moves to one end in the old dan and starts from
 * the other end in the new.
 */
function stepsToOtherDan(change: GradeChange, rules: DanRules): DanStep[] {
  const { old_dan_id: oldDan, old_score: oldScore, cur_dan_id: newDan, cur_score: newScore } = change;
  const isPromotion = newDan > oldDan;
  const inOldDan = createStep(oldDan, { from: oldScore, to: oldScore }, rules);
  const inNewDan = createStep(newDan, { from: newScore, to: newScore }, rules);

  return [
    { ...inOldDan, to: isPromotion ? inOldDan.fullScore : 0 },
    { ...inNewDan, from: isPromotion ? 0 : inNewDan.fullScore },
  ];
}

/** Returns the steps for points won or lost within a dan (rank): a single one or, in the top dan, one for each star. */
function stepsWithinDan(change: GradeChange, rules: DanRules): DanStep[] {
  const { cur_dan_id: dan, old_score: oldScore, cur_score: newScore } = change;
  if (!rules.isTop(dan)) return [createStep(dan, { from: oldScore, to: newScore }, rules)];

  // Each step ends at the new score or, if that is in another star, at the edge of its own star. There the next step
  // begins.
  const steps: DanStep[] = [];
  let score = oldScore;
  do {
    const step = createStep(dan, { from: score, to: newScore }, rules);
    step.to = clamp(step.to, 0, step.fullScore);
    steps.push(step);
    score = step.starStart + step.to;
  } while (score !== newScore);

  return steps;
}

/**
 * Returns the movement for a change of the score. It is measured from the start of the player's old star, and may end
 * outside that star.
 */
function createStep(dan: number, { from, to }: { from: number; to: number }, rules: DanRules): DanStep {
  const fullScore = rules.fullScoreOf(dan);
  if (!rules.isTop(dan)) return { dan, starStart: 0, from, to, fullScore };

  // Each star takes `fullScore` points. A falling score that is exactly at a star's end belongs to that star, not to the
  // next.
  const scoreInStar = to < from ? from - 1 : from;
  const starStart = fullScore * Math.floor(scoreInStar / fullScore);
  return { dan, starStart, from: from - starStart, to: to - starStart, fullScore };
}
