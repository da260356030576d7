import { clock, type Stop } from '../clock.ts';
import { log } from '../log.ts';
import type { WebView } from '../widgets/WebView.ts';
import { layOver } from './overlay.ts';

/** A page that hasn't come by then won't. */
const PATIENCE = 20_000;

/**
 * A frame over a web view, for web pages alone. Commands count only from this frame's own window and from the page it
 * was given.
 */
export function openFrame(view: WebView): Stop {
  const origin = webOrigin(view.url);
  if (!origin) {
    log.warn('no web page', view.url);
    return clock.after(0, () => view.failed.emit());
  }
  const frame = document.createElement('iframe');
  frame.style.border = '0';
  const giveUp = clock.after(PATIENCE, () => view.failed.emit());
  frame.addEventListener('load', () => {
    giveUp();
    view.loaded.emit();
  });
  const hear = ({ source, origin: from, data }: MessageEvent) => {
    if (source === frame.contentWindow && from === origin) view.commands.emit(data);
  };
  window.addEventListener('message', hear);
  frame.src = view.url;
  const remove = layOver(frame, view.node);
  return () => {
    giveUp();
    window.removeEventListener('message', hear);
    remove();
  };
}

function webOrigin(address: string): string {
  try {
    const { protocol, origin } = new URL(address, location.href);
    return /^https?:$/.test(protocol) ? origin : '';
  } catch {
    return '';
  }
}
