/** A tile in the editor with its marker. */
export type Chosen = readonly [value: number, marker: number];

const MOST = 14;
const OF_A_KIND = 4;

/** Returns why the hand can't have another tile of this value, or null if it can. */
export function refusalOf(hand: readonly Chosen[], value: number): string | null {
  if (hand.length >= MOST) return `手牌数量不能超过${MOST}张`;
  const alike = hand.filter(([each]) => each === value).length;
  return alike >= OF_A_KIND ? `相同牌值的牌，不能超过${OF_A_KIND}张` : null;
}

/** Sorts a hand the way it is stored: marked tiles first, then by value. */
export function sortedHand(hand: readonly Chosen[]): Chosen[] {
  const isPlain = (marker: number) => Number(marker < 0);
  return [...hand].sort(([value, marker], [other, its]) => isPlain(marker) - isPlain(its) || value - other);
}
