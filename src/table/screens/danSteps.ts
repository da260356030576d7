import type { GradeChange } from '../../core/wire/hall/coinRooms.ts';
import { clamp } from '../../engine/math.ts';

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
  const oldBar = barFor(oldDan, oldScore, rules);
  const newBar = barFor(newDan, newScore, rules);
  const oldProgress = oldScore - oldBar.starStart;
  const newProgress = newScore - newBar.starStart;

  const isPromotion = newDan > oldDan;
  if (isPromotion) {
    return [
      { ...oldBar, from: oldProgress, to: oldBar.fullScore },
      { ...newBar, from: 0, to: newProgress },
    ];
  }

  return [
    { ...oldBar, from: oldProgress, to: 0 },
    { ...newBar, from: newBar.fullScore, to: newProgress },
  ];
}

/** Returns the steps for points won or lost within a dan (rank): a single one or, in the top dan, one for each star. */
function stepsWithinDan(change: GradeChange, rules: DanRules): DanStep[] {
  const { cur_dan_id: dan, old_score: oldScore, cur_score: newScore } = change;
  if (!rules.isTop(dan)) return [{ ...barFor(dan, oldScore, rules), from: oldScore, to: newScore }];

  // Each step ends at the new score or, if that is in another star, at the edge of its own star. There the next step
  // begins.
  const steps: DanStep[] = [];
  const isFalling = newScore < oldScore;
  const { starStart: newStarStart } = barFor(dan, newScore, rules);
  let score = oldScore;
  let bar: ReturnType<typeof barFor>;
  do {
    // A score between two stars belongs to the upper one or, if it is falling, to the lower one.
    bar = barFor(dan, isFalling ? score - 1 : score, rules);
    const progress = score - bar.starStart;
    const newProgress = clamp(newScore - bar.starStart, 0, bar.fullScore);
    steps.push({ ...bar, from: progress, to: newProgress });
    score = bar.starStart + newProgress;
  } while (bar.starStart !== newStarStart);

  return steps;
}

/** Returns what the progress bar stands for at this score: the whole dan (rank) or, in the top dan, one of its stars. */
function barFor(dan: number, score: number, rules: DanRules): Pick<DanStep, 'dan' | 'starStart' | 'fullScore'> {
  const fullScore = rules.fullScoreOf(dan);
  const starStart = rules.isTop(dan) ? fullScore * Math.floor(score / fullScore) : 0;
  return { dan, starStart, fullScore };
}
