/** The item ID of stamina in all puzzles. */
export const STAMINA = 3002;
