import { clamp } from '../../engine/math.ts';

/** How a hand has changed a player's dan. Ranks start at 0. */
export interface GradeChange {
  old_dan_id: number;
  old_score: number;
  old_rank: number;
  cur_dan_id: number;
  cur_score: number;
  cur_rank: number;
  change_exp: number;
}

/** One movement of the bar, within a dan or within a star of the top dan. */
export interface DanStep {
  dan: number;
  /** The score at which the star starts. */
  starStart: number;
  /** Start and end of the movement; at `need` the bar is full. */
  from: number;
  to: number;
  fullScore: number;
}

export interface DanRules {
  isTop(dan: number): boolean;
  /** The score that fills the bar. */
  fullScoreOf(dan: number): number;
}

/** Returns the steps in which the bar moves from the old state to the new one, filling up or emptying in between. */
export function danSteps(change: GradeChange, rules: DanRules): DanStep[] {
  return change.cur_dan_id === change.old_dan_id ? stepsWithinDan(change, rules) : stepsToOtherDan(change, rules);
}

/** The bar leaves the old dan at one end and starts from the other end in the new dan. */
function stepsToOtherDan({ old_dan_id, old_score, cur_dan_id, cur_score }: GradeChange, rules: DanRules): DanStep[] {
  const isPromotion = cur_dan_id > old_dan_id;
  const inOldDan = createStep(old_dan_id, { from: old_score, to: old_score }, rules);
  const inNewDan = createStep(cur_dan_id, { from: cur_score, to: cur_score }, rules);
  return [
    { ...inOldDan, to: isPromotion ? inOldDan.fullScore : 0 },
    { ...inNewDan, from: isPromotion ? 0 : inNewDan.fullScore },
  ];
}

/** The bar moves once, or once for each star in the top dan. */
function stepsWithinDan({ cur_dan_id: dan, old_score, cur_score }: GradeChange, rules: DanRules): DanStep[] {
  const steps: DanStep[] = [];
  let score = old_score;
  do {
    const step = createStep(dan, { from: score, to: cur_score }, rules);
    if (rules.isTop(dan)) step.to = clamp(step.to, 0, step.fullScore);
    steps.push(step);
    score = step.starStart + step.to;
  } while (score !== cur_score);
  return steps;
}

/** Converts a change of the score to a movement within the star where it starts. The movement may go beyond its ends. */
function createStep(dan: number, { from, to }: { from: number; to: number }, rules: DanRules): DanStep {
  const fullScore = rules.fullScoreOf(dan);
  // A falling score that is exactly at a star's end belongs to that star, not to the next.
  const scoreInStar = to < from ? from - 1 : from;
  const starStart = rules.isTop(dan) ? fullScore * Math.floor(scoreInStar / fullScore) : 0;
  return { dan, starStart, from: from - starStart, to: to - starStart, fullScore };
}
