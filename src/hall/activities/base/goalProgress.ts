/**
 * Returns how many of the ascending goals a value has reached, plus its progress towards the next one as a fraction.
 */
export function goalProgress(goals: readonly number[], value: number): number {
  const reachedCount = goals.findIndex((goal) => value < goal);
  if (reachedCount < 0) return goals.length;
  const lastGoal = goals[reachedCount - 1] ?? 0;
  const nextGoal = goals[reachedCount]!;
  return reachedCount + (value - lastGoal) / (nextGoal - lastGoal);
}
