const LEVELS = ['大', '二', '三', '四', '五', '六'];

/** Level of a ready hand that was declared without a level (独暴). */
export const ALONE_LEVEL = 0;

/**
 * Returns the text for the level at which a player declared a ready hand: `ALONE_LEVEL` or the number of wild tiles in
 * the hand.
 */
export const levelName = (level: number): string => (level === ALONE_LEVEL ? '独暴' : `上${LEVELS[level - 1]}台`);
