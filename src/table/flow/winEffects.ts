/** A plain win; behind it comes the number of the greatest kind. */
export const PLAIN = 63;

/** Kinds of wins that are called out, by their numbers. */
export const WIN_EFFECTS: Record<number, string | undefined> = {
  40: '对对胡',
  43: '七对',
  44: '豪华七对',
  48: '清一色',
  [PLAIN]: '平胡',
  61: '自摸',
  62: '抢杠胡',
  66: '杠上开花',
  67: '海底捞月',
};

/** The numbers for a win whose kinds are given, the greatest first. */
export function effectsOf(kinds: readonly string[]): number[] {
  const shown = Object.entries(WIN_EFFECTS).find(([id, name]) => Number(id) !== PLAIN && kinds.includes(name!));
  const first = Object.entries(WIN_EFFECTS).find(([, name]) => name === kinds[0]);
  const id = Number(first?.[0] ?? PLAIN);
  if (id !== PLAIN) return [PLAIN, id];
  return shown ? [PLAIN, Number(shown[0])] : [PLAIN];
}

/** What is called out for these numbers: the first only says that it is a win, where there are others. */
export const namesOf = (ids: readonly number[]): string[] =>
  (ids.length > 1 && ids[0] === PLAIN ? ids.slice(1) : ids).map((id) => WIN_EFFECTS[id] ?? '平胡');
