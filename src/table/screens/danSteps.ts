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
  base: number;
  /** Start and end of the movement; at `need` the bar is full. */
  from: number;
  to: number;
  need: number;
}

interface DanRules {
  isTop(dan: number): boolean;
  /** The score that fills the bar. */
  needOf(dan: number): number;
}

/** Returns the steps in which the bar moves from the old state to the new one, filling up or emptying in between. */
export function danSteps({ old_dan_id, old_score, cur_dan_id, cur_score }: GradeChange, dans: DanRules): DanStep[] {
  const createStep = (dan: number, from: number, to: number): DanStep => {
    const need = dans.needOf(dan);
    // A falling score that is exactly at a star's end belongs to that star, not to the next.
    const base = dans.isTop(dan) ? need * Math.floor((to < from ? from - 1 : from) / need) : 0;
    return { dan, base, from: from - base, to: to - base, need };
  };
  const isUp = cur_dan_id > old_dan_id;
  if (cur_dan_id !== old_dan_id) {
    const first = createStep(old_dan_id, old_score, old_score);
    const last = createStep(cur_dan_id, cur_score, cur_score);
    return [
      { ...first, to: isUp ? first.need : 0 },
      { ...last, from: isUp ? 0 : last.need },
    ];
  }
  const steps: DanStep[] = [];
  for (let currentScore = old_score; ; ) {
    const { base, from, to, need, dan } = createStep(cur_dan_id, currentScore, cur_score);
    const end = dans.isTop(dan) ? Math.min(Math.max(to, 0), need) : to;
    steps.push({ dan, base, from, to: end, need });
    currentScore = base + end;
    if (currentScore === cur_score) return steps;
  }
}
