import { curtain, dim } from '../../../ui/kit/elements/basic.ts';
import { web } from '../../../ui/kit/elements/web.ts';

/** Of the bar above a page, which holds the way out. */
export const BAR = 64;

/** Under everything: the page may take its time. Beside it nothing below can be pressed. */
export const ground = () => curtain(dim(1));

/** The page itself, below the bar. It knows nothing of a notch, so a frame keeps it clear of one. */
export const page = () => web({ size: [1280, 720 - BAR], edge: { left: 8, right: 8, top: BAR, bottom: 8 } });

export const LOAD_FAILED = '页面加载异常，请关闭后重新打开';
