import { clock } from '../clock.ts';
import type { PageFrame } from '../dom/frameElement.ts';
import type { WebView } from '../widgets/WebView.ts';

export type { PageFrame };

/** Mini-games can't show web pages, so every page is reported as failed. */
export function openFrame(view: WebView): PageFrame {
  return { show: () => {}, close: clock.after(0, () => view.failed.emit()) };
}
