/** A tile of the edited hand with its marker. A negative number stands for no marker. */
export type MarkedTile = readonly [value: number, marker: number];

const MAX_TILES = 14;
const MAX_EQUAL = 4;

/** Returns why the hand can't have another tile of this value, or null if it can. */
export function refusalOf(hand: readonly MarkedTile[], value: number): string | null {
  if (hand.length >= MAX_TILES) return `手牌数量不能超过${MAX_TILES}张`;
  const equalCount = hand.filter(([tileValue]) => tileValue === value).length;
  return equalCount >= MAX_EQUAL ? `相同牌值的牌，不能超过${MAX_EQUAL}张` : null;
}

/** Sorts a hand the way it is stored: marked tiles first, then by value. */
export function sortedHand(hand: readonly MarkedTile[]): MarkedTile[] {
  const sortByValue = (tiles: readonly MarkedTile[]) => tiles.toSorted(([value], [otherValue]) => value - otherValue);
  const isMarked = ([, marker]: MarkedTile) => marker >= 0;
  return [...sortByValue(hand.filter(isMarked)), ...sortByValue(hand.filter((tile) => !isMarked(tile)))];
}
