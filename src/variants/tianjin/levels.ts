const LEVELS = ['大', '二', '三', '四', '五', '六'];

/**
 * Name of the level at which a hand was declared. Level 0 plays alone against all; otherwise the level is the number of
 * wild tiles in the hand.
 */
export const levelName = (level: number): string => (level ? `上${LEVELS[level - 1]}台` : '独暴');
