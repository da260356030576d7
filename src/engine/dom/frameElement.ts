import { clock, type Stop } from '../clock.ts';
import { log } from '../log.ts';
import type { WebView } from '../widgets/WebView.ts';
import { overlayNode } from './overlay.ts';

/** How long to wait for a page to load, in milliseconds. */
const LOAD_TIMEOUT = 20_000;

/** A web page that is shown over a `WebView`. While it is hidden it keeps its state, but its messages are ignored. */
export interface PageFrame {
  show(isShown: boolean): void;
  close: Stop;
}

/**
 * Opens a frame with a web page over a web view. Only `http` and `https` addresses are allowed; any other address is
 * reported as failed.
 */
export function openFrame(view: WebView): PageFrame {
  const origin = webOrigin(view.url);
  if (!origin) {
    log.warn('no web page', view.url);
    const cancelReport = clock.after(0, () => view.failed.emit());
    return { show: () => {}, close: cancelReport };
  }

  const frame = document.createElement('iframe');
  frame.style.border = '0';

  const cancelTimeout = clock.after(LOAD_TIMEOUT, () => view.failed.emit());
  frame.addEventListener('load', () => {
    cancelTimeout();
    // As in a browser window. Otherwise, the client would be visible behind a page without a background.
    frame.style.background = '#fff';
    view.loaded.emit();
  });

  const onMessage = ({ source, origin: senderOrigin, data }: MessageEvent) => {
    // Messages only count if they come from this frame's own window and from the origin of the page that it was given.
    const isFromPage = source === frame.contentWindow && senderOrigin === origin;
    if (isFromPage) view.commands.emit(data);
  };

  /** Shows or hides the page. Messages of a hidden page are ignored. */
  const show = (isShown: boolean) => {
    frame.style.display = isShown ? '' : 'none';
    if (isShown) window.addEventListener('message', onMessage);
    else window.removeEventListener('message', onMessage);
  };

  show(true);
  frame.src = view.url;

  const remove = overlayNode(frame, view.node);
  const close = () => {
    cancelTimeout();
    show(false);
    remove();
  };

  return { show, close };
}

/** Returns the origin of a web address, such as "https://example.com". Returns '' for any other kind of address. */
function webOrigin(address: string): string {
  try {
    const { protocol, origin } = new URL(address, location.href);
    return /^https?:$/.test(protocol) ? origin : '';
  } catch {
    return '';
  }
}
