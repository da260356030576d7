/** The names of the season pass and its paid track, as players know them. */
export const SEASON_PASS = '雀神令';
export const PAID_TRACK = '金雀令';
