/** Chance in games: 0 up to `count`, which it never reaches. */
export const draw = (count: number): number => Math.floor(Math.random() * count);

export const drawFrom = <T>(all: readonly T[]): T => all[draw(all.length)]!;

/** A row by its chance: `upTo[row]` of a hundred draws bring that one or one before it. */
export function drawRow(upTo: readonly number[]): number {
  const drawn = draw(100);
  return upTo.findIndex((end) => drawn < end);
}
