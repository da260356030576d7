/*
 * Tests the account page window with a fake hall and stubbed browser globals. Each test starts
 * with a new virtual clock, new services and an empty list of frames, then opens the window
 * through the real UI manager. The frames record which addresses were loaded, and messages
 * dispatched on the stubbed window play the part of the page.
 */
import { createHash } from 'node:crypto';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { AppConfig } from '../../../core/config/AppConfig.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { app } from '../../../engine/app.ts';
import { clipboard } from '../../../engine/clipboard.ts';
import { flushPromises, type Stop, setClock, VirtualClock } from '../../../engine/clock.ts';
import { env } from '../../../engine/env.ts';
import { hub } from '../../../hub.ts';
import { HttpHelper } from '../../../net/http/HttpHelper.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import '../../../ui/common/forms.ts';
import './forms.ts';

const PAGE = 'https://account.example/leave?from=hall';
let frames: { contentWindow: object; src: string }[];
let stop: Stop;
let cancelled: number;

beforeEach(() => {
  setClock(new VirtualClock());
  new FakeHall();
  Object.assign(hub, createUiServices(), { httpHelper: new HttpHelper() });
  frames = [];

  // Records whatever element is created, so the length of the list tells how often a page was
  // loaded. Each frame has a contentWindow object of its own, which identifies it as the source of
  // a message.
  const createElement = () => {
    const frame = Object.assign(new EventTarget(), { style: {}, contentWindow: {}, src: '', remove: () => {} });
    frames.push(frame);
    return frame;
  };

  vi.stubGlobal('document', { createElement, body: { append: () => {} } });
  vi.stubGlobal('window', new EventTarget());
  vi.stubGlobal('location', { href: 'https://hall.example/', search: '' });
  vi.stubGlobal('requestAnimationFrame', () => 0);
  vi.stubGlobal('cancelAnimationFrame', () => {});
  cancelled = 0;

  // Counts the reports of a canceled account, which the tests compare with the expected number.
  const stopListening = eventMananger.AddListener(EventName.closeUnregister, () => cancelled++);
  const stopApp = app.run();
  stop = () => {
    stopListening();
    stopApp();
  };
});
afterEach(() => {
  stop();
  app.scene.canvas.removeChildren();
  // These flags outlive a test: openWindow sets one and the mini-game test the other, so both must
  // be cleared here.
  env.browser = env.miniGame = false;
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

async function openWindow(fields?: object) {
  const form = (await hub.uiManager.getUiFrmPromise('uiwebview'))!;
  // Must be set before show, because signing reads it to choose the platform, which is "1" for a
  // browser.
  env.browser = true;
  form.show(PAGE, fields as Record<string, unknown>);
  return form;
}

/**
 * Unless another frame is given, the message comes from the one created last, so a window must
 * have been opened before.
 */
function sendFromPage(data: unknown, { contentWindow: source } = frames.at(-1)!): void {
  window.dispatchEvent(Object.assign(new Event('message'), { data, source, origin: 'https://account.example' }));
}

test('the address of an account page is signed for the current player', async () => {
  await openWindow({ Zone: 'a b!' });
  // The signature joins the values in the sorted order of their names: Zone, platform, user_id.
  // That gives "a%20b!", then "1", then "500001", followed by the key. The space is escaped, but
  // "!" is not.
  const text = Buffer.from(`a%20b!1500001${AppConfig.HTTPKEY}`).toString('base64');
  const sign = createHash('md5').update(text).digest('hex').toUpperCase();
  // The address itself keeps the order in which the fields were added, with user_id before
  // platform, and contains the value of Zone unescaped.
  expect(frames.map(({ src }) => src)).toEqual([`${PAGE}&Zone=a b!&user_id=500001&platform=1&sign=${sign}&`]);
});

// The columns are the message, whether the window stays open, and the number of reports. Unknown
// or absent commands change nothing.
test.each([
  [{ cmd: 'close' }, false, 0],
  [{ cmd: 'closeUnregister' }, false, 1],
  ['ccgame://x=1&cmd = closeUnregister', false, 1],
  [{ cmd: 'jump' }, true, 0],
  [{}, true, 0],
])(
  'the message %j from an account page closes the window or reports a canceled account only if that is its command',
  async (data, staysOpen, reports) => {
    const form = await openWindow();
    sendFromPage(data);
    expect([form.node.active, cancelled]).toEqual([staysOpen, reports]);
  },
);

test('messages of a hidden account page are ignored, and the page is loaded again when the window reopens', async () => {
  const form = await openWindow();
  form.hide();
  // Hiding the window creates no frame, so this message still comes from the page that was just
  // hidden.
  sendFromPage({ cmd: 'closeUnregister' });
  expect(cancelled).toBe(0);
  await openWindow();
  expect(frames).toHaveLength(2);
});

test('in the mini-game, which can’t show web pages, the player gets the address of the account page for a browser', async () => {
  env.miniGame = true;
  const copied = vi.spyOn(clipboard, 'write').mockResolvedValue();
  const showToast = vi.spyOn(hub.UiToast, 'showToast').mockReturnValue();

  const form = await openWindow();
  await flushPromises();
  // The comparison stops after user_id, so this test doesn't depend on the platform or the
  // signature.
  expect(await copied.mock.lastCall![0]).toContain(`${PAGE}&user_id=500001&`);
  expect([form.node.active, showToast.mock.lastCall]).toEqual([false, ['网址已复制，请在浏览器中打开']]);
});
