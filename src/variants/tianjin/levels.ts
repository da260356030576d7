const LEVELS = ['大', '二', '三', '四', '五', '六'];

/** Level of a player who plays alone against all. */
export const ALONE_LEVEL = 0;

/** Name of the level at which a hand was declared: `ALONE_LEVEL`, or the number of wild tiles in the hand. */
export const levelName = (level: number): string => (level === ALONE_LEVEL ? '独暴' : `上${LEVELS[level - 1]}台`);
