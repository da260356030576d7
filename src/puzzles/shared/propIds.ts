/** The item that stands for stamina, in all puzzles. */
export const STAMINA = 3002;
