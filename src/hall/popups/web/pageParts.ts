import { dim, occluder } from '../../../ui/kit/elements/basic.ts';
import { web } from '../../../ui/kit/elements/web.ts';

/** Height of the bar above an embedded page, which contains the exit button. */
const BAR_HEIGHT = 64;

/** Background behind an embedded page, which may load slowly. It also blocks taps on everything below. */
export const pageBackground = () => occluder(dim(1));

/** The embedded page itself, below the bar. The margins keep it clear of a notch, for which the page makes no room. */
export const page = () =>
  web({ size: [1280, 720 - BAR_HEIGHT], edge: { left: 8, right: 8, top: BAR_HEIGHT, bottom: 8 } });

export const LOAD_FAILED = '页面加载异常，请关闭后重新打开';
