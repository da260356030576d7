/*
 * Checks how a `WebView` treats the web page shown over it, without a browser. The stubbed
 * `document` puts each element that is created into `frames`, so a test can play the page's part:
 * it dispatches `load` on the frame, or sends a message through the stubbed `window`. The view's
 * signals `commands`, `loaded` and `failed` show what got through. Time limits run on a virtual
 * clock that is new for each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { addBox, resetScreen } from '../../../testing/fakeFinger.ts';
import { pausedNodes } from '../animation/pausedNodes.ts';
import { app } from '../app.ts';
import { setClock, VirtualClock } from '../clock.ts';
import { env } from '../env.ts';
import { log } from '../log.ts';
import { WebView } from '../widgets/WebView.ts';

const PAGE = 'https://help.example/ask?from=hall';
let frames: (EventTarget & { style: object; contentWindow: object; src?: string })[] = [];
let time: VirtualClock;

beforeEach(() => {
  resetScreen();
  time = setClock(new VirtualClock());
  frames = [];

  const makeFrame = () => {
    // `contentWindow` is a new object for each frame, because the sender of a message is
    // recognised by identity. `style` starts empty, so a test can tell a property that was never
    // set from one that was cleared.
    const frame = Object.assign(new EventTarget(), { style: {}, contentWindow: {}, remove: () => {} });
    frames.push(frame);
    return frame;
  };

  vi.stubGlobal('document', { createElement: makeFrame, body: { append: () => {} } });
  vi.stubGlobal('window', new EventTarget());
  vi.stubGlobal('location', { href: 'https://hall.example/' });
  env.browser = true;
});
afterEach(() => {
  app.scene.canvas.removeChildren();
  env.browser = false;
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

/**
 * A plain event is enough, since the listener reads only `data`, `source` and `origin`.
 */
function sendMessage(data: unknown, source: object, origin: string): void {
  window.dispatchEvent(Object.assign(new Event('message'), { data, source, origin }));
}

test('accepts a page’s messages only from its own window and origin, and only while it is shown', () => {
  const view = addBox('page').addComponent(WebView, { url: PAGE });
  const received: unknown[] = [];
  view.commands.on((data) => received.push(data));

  const own = frames[0]!.contentWindow;
  sendMessage('close', own, 'https://help.example');
  sendMessage('other window', {}, 'https://help.example');
  // A frame keeps its `contentWindow` when its page leads to another site, so only the origin
  // gives this message away.
  sendMessage('led elsewhere', own, 'https://evil.example');
  // The scheme is part of an origin, so the same host under `http` doesn't count.
  sendMessage('plain', own, 'http://help.example');
  view.node.active = false;
  sendMessage('hidden', own, 'https://help.example');
  expect([frames[0]!.src, received]).toEqual([PAGE, ['close']]);
});

test('a page with `lasting` keeps its state while it is hidden, but its messages are ignored', () => {
  const view = addBox('page').addComponent(WebView, { url: PAGE, lasting: true });
  const received: unknown[] = [];
  view.commands.on((data) => received.push(data));

  const sendFromPage = (data: string) => sendMessage(data, frames[0]!.contentWindow, 'https://help.example');
  view.node.active = false;
  sendFromPage('hidden');
  view.node.active = true;
  sendFromPage('back');
  expect([frames.length, received]).toEqual([1, ['back']]);
  // Hiding and showing kept the one frame, but a new address opens a second.
  view.url = `${PAGE}&again`;
  expect(frames.length).toBe(2);
});

test('a page is invisible while something covers its window, but its messages still count', () => {
  const view = addBox('page').addComponent(WebView, { url: PAGE });
  const received: unknown[] = [];
  view.commands.on((data) => received.push(data));

  const { style, contentWindow } = frames[0]!;
  // Pausing the canvas stands for a window that covers the page. Unlike hiding, this leaves the
  // message listener in place. The styles are compared after a frame has run.
  pausedNodes.add(app.scene.canvas);
  app.frame(0);
  expect(style).toMatchObject({ opacity: '0', pointerEvents: 'none' });
  sendMessage('done', contentWindow, 'https://help.example');
  expect(received).toEqual(['done']);

  pausedNodes.clear();
  app.frame(0);
  expect(style).toMatchObject({ opacity: '', pointerEvents: '' });
});

test('a page without a background is white, as in a browser window, so that its text is readable', () => {
  addBox('page').addComponent(WebView, { url: PAGE });
  const { style } = frames[0]!;

  // While it loads, what is behind it stays visible.
  expect(style).not.toHaveProperty('background');
  frames[0]!.dispatchEvent(new Event('load'));
  expect(style).toMatchObject({ background: '#fff' });
});

// The number tells whether the page's `load` event comes. The last two addresses are refused
// before a frame is created, so `frames` stays empty and there would be nothing to dispatch it on.
test.each<[string, string, number, string[]]>([
  ['a page that loads is reported as loaded', PAGE, 1, ['loaded']],
  ['a page that does not load is reported as failed', PAGE, 0, ['failed']],
  ['a `javascript:` address is reported as failed instead of being run', 'javascript:alert(1)', 0, ['failed']],
  ['an invalid address is reported as failed', 'https://', 0, ['failed']],
])('%s', (_, url, comes, expected) => {
  vi.spyOn(log, 'write').mockImplementation(() => {});

  const view = addBox('page').addComponent(WebView);
  const events: string[] = [];

  view.loaded.on(() => events.push('loaded'));
  view.failed.on(() => events.push('failed'));
  // Set only after both listeners are there, so that they hear whatever the address leads to.
  view.url = url;
  if (comes) frames[0]!.dispatchEvent(new Event('load'));
  // Goes beyond the limit of 20 seconds for loading. In the first case, `load` has cancelled that
  // timer, so no `failed` may follow `loaded`. A refused address is reported by a timer of 0 ms,
  // which also needs the clock to advance.
  time.advance(30_000);
  expect(events).toEqual(expected);
});
