/** Scale of a house. Houses get larger with each grade, up to the highest grade `top`. */
export const houseScale = (grade: number, top: number): number => 0.72 + 0.2 * Math.min(1, grade / top);
