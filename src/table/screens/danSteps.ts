/** What a hand has done for somebody's dan; places count from 0. */
export interface GradeChange {
  old_dan_id: number;
  old_score: number;
  old_rank: number;
  cur_dan_id: number;
  cur_score: number;
  cur_rank: number;
  change_exp: number;
}

/** The bar moves within one dan, or within one star of the top one. */
export interface DanStep {
  dan: number;
  /** The score with which its star begins. */
  base: number;
  /** Of `need`, which fills the bar. */
  from: number;
  to: number;
  need: number;
}

interface Dans {
  isTop(dan: number): boolean;
  /** What fills the bar. */
  needOf(dan: number): number;
}

/** How the bar moves from one standing to the other, over full and empty ones. */
export function danSteps({ old_dan_id, old_score, cur_dan_id, cur_score }: GradeChange, dans: Dans): DanStep[] {
  const stepIn = (dan: number, from: number, to: number): DanStep => {
    const need = dans.needOf(dan);
    // A star that is just full is left downwards.
    const base = dans.isTop(dan) ? need * Math.floor((to < from ? from - 1 : from) / need) : 0;
    return { dan, base, from: from - base, to: to - base, need };
  };
  const isUp = cur_dan_id > old_dan_id;
  if (cur_dan_id !== old_dan_id) {
    const first = stepIn(old_dan_id, old_score, old_score);
    const last = stepIn(cur_dan_id, cur_score, cur_score);
    return [
      { ...first, to: isUp ? first.need : 0 },
      { ...last, from: isUp ? 0 : last.need },
    ];
  }
  const steps: DanStep[] = [];
  for (let at = old_score; ; ) {
    const { base, from, to, need, dan } = stepIn(cur_dan_id, at, cur_score);
    const end = dans.isTop(dan) ? Math.min(Math.max(to, 0), need) : to;
    steps.push({ dan, base, from, to: end, need });
    at = base + end;
    if (at === cur_score) return steps;
  }
}
