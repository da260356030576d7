/**
 * Returns how many of the ascending goals a value has reached, plus its progress towards the next one as a fraction.
 */
export function goalProgress(goals: readonly number[], value: number): number {
  const nextIndex = goals.findIndex((goal) => value < goal);
  const isEveryGoalReached = nextIndex < 0;
  if (isEveryGoalReached) return goals.length;

  const lastGoal = goals[nextIndex - 1] ?? 0;
  const nextGoal = goals[nextIndex]!;
  const fraction = (value - lastGoal) / (nextGoal - lastGoal);

  // All goals before the next one are reached, so its index is their number.
  return nextIndex + fraction;
}
