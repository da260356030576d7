const LEVELS = ['大', '二', '三', '四', '五', '六'];

/** How somebody has bound himself: 0 is alone against all, from 1 on it is as many levels as he held wild tiles. */
export const levelName = (level: number): string => (level ? `上${LEVELS[level - 1]}台` : '独暴');
