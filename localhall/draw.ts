/** Chance for the small games: 0 up to `count`, which it never reaches. */
export const draw = (count: number): number => Math.floor(Math.random() * count);
