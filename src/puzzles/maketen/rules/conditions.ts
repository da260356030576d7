/** The kinds of goals that a floor of the tower can have. */
export const c10_condition_type = { G_WIN: 1, LIAN_JI: 2, TIME: 3, SCORE: 4 } as const;

export interface Condition {
  type: number;
  rate: number;
  isMet: boolean;
}

const { G_WIN, LIAN_JI, TIME, SCORE } = c10_condition_type;

export const conditionsOf = (floor: { type: readonly number[]; rate: readonly number[] } | null): Condition[] =>
  floor?.type.map((type, index) => ({ type, rate: floor.rate[index] ?? 0, isMet: false })) ?? [];

/**
 * Returns the goals to show for a tower floor. Winning isn't shown next to a time limit or a target score, because the
 * player has to win the floor anyway.
 */
export function shownConditions(conditions: readonly Condition[]): Condition[] {
  const isImplied = conditions.some(({ type }) => type === TIME || type === SCORE);
  return conditions.filter(({ type }) => type !== G_WIN || !isImplied);
}

export function conditionText({ type, rate }: Condition): string {
  if (type === G_WIN) return '翻开所有牌';
  if (type === LIAN_JI) return `完成一次${rate}连击`;
  if (type === SCORE) return `达到${rate}分`;

  // The only other goal is a time limit, in seconds.
  const minutes = Math.floor(rate / 60);
  const seconds = Math.floor(rate % 60);
  if (minutes === 0) return `${seconds}秒内通关`;
  return seconds > 0 ? `${minutes}分${seconds}秒内通关` : `${minutes}分钟内通关`;
}
