/** The names of the season pass and its paid track that players see. */
export const SEASON_PASS = '雀神令';
export const PAID_TRACK = '金雀令';
