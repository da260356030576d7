import type { Stop } from '../clock.ts';
import { log } from '../log.ts';
import type { WebView } from '../widgets/WebView.ts';
import { layOver } from './overlay.ts';

/** A frame over a web view. Commands count only from this frame's own window and from the page it was given. */
export function openFrame(view: WebView): Stop {
  let origin: string;
  try {
    origin = new URL(view.url, location.href).origin;
  } catch {
    log.warn('web view without an address', view.url);
    return () => {};
  }
  const frame = document.createElement('iframe');
  frame.style.border = '0';
  frame.addEventListener('load', () => view.loaded.emit());
  const hear = ({ source, origin: from, data }: MessageEvent) => {
    if (source === frame.contentWindow && from === origin) view.commands.emit(data);
  };
  window.addEventListener('message', hear);
  frame.src = view.url;
  const remove = layOver(frame, view.node);
  return () => {
    window.removeEventListener('message', hear);
    remove();
  };
}
