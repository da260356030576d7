/** Returns the names of the nine tiles of a suit, by tile value. */
const suit = (firstValue: number, suitName: string) =>
  Object.fromEntries([...'一二三四五六七八九'].map((digit, index) => [firstValue + index, digit + suitName]));

/** The names of tiles in texts, by tile value. */
const PaiValDesc: Readonly<Record<number, string | undefined>> = {
  1: '东风',
  2: '南风',
  3: '西风',
  4: '北风',
  5: '红中',
  6: '发财',
  7: '白板',
  ...suit(10, '条'),
  ...suit(21, '万'),
  ...suit(32, '筒'),
};

/** Returns the name of a tile. Flowers and special tiles have no name, so texts show their number. */
export function paiText(value: number): string {
  return PaiValDesc[value] ?? String(value);
}
