/** Every prize and every roll of the dice comes from here: 0 up to `count`, which it never reaches. */
export const draw = (count: number): number => Math.floor(Math.random() * count);
