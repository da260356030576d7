/*
 * Drives the client in real pages through starts, restarts and sign-ins under difficult
 * conditions: competing pages, blocked storage, a lost WebGL context, failed or outdated
 * downloads, and a native app imitated by fake globals. Each test creates its own browser context,
 * so storage, routes and the HTTP cache carry over between pages of one test but not between
 * tests. An init script or a route has to be in place before the page is opened, because it must
 * act on the client's first steps. Tests then wait for named windows or poll a value, and close
 * the context at the end.
 */
import { once } from 'node:events';
import { readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { resolve } from 'node:path';
import type { BrowserContext, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { sendFile } from '../localhall/files.ts';
import { waitForForm } from '../tools/browser.ts';
import { buildTestPage } from '../tools/page.ts';
import { useTestBrowser } from './useTestBrowser.ts';

/** Kept small because two pages render at once without a graphics card. */
const SMALL = { width: 480, height: 270 };
const { testBrowser } = useTestBrowser();

/**
 * Gives undefined while there is no login data. Two undefined values would count as the same
 * player, so wait for the hall's window before calling this.
 */
const playerOf = (page: Page) => page.evaluate(() => (globalThis as any).hub.loginService.last_login_data?.user_id);

/** Opens a page in the context. `before` runs there before the client's own scripts. */
async function open(context: BrowserContext, before: () => void = () => {}): Promise<Page> {
  const page = await context.newPage();
  // Has to come before `goto` to affect the first load. The script runs again on each later load
  // of this page, including a reload. It is sent to the browser as text, so `before` can't use
  // variables of the test; use an exposed function to report back.
  await page.addInitScript(before);
  await page.goto(testBrowser().hall.address);
  return page;
}

/**
 * Signs in through the client's own objects instead of taps, so it depends on neither screen
 * positions nor the timing of animations. It returns only when the hall is open, which means that
 * login data can be read afterwards.
 */
async function signIn(page: Page): Promise<void> {
  await waitForForm(page, 'uiLoginMain');
  await page.evaluate(() => {
    const { hub } = globalThis as any;
    hub.uiManager.get_loaded_ui('uiLoginMain').Toggle_gou.isChecked = true;
    hub.loginService.call_login();
  });
  await waitForForm(page, 'UiHallMain');
}

test('a second page that replaces the first stays signed in as the same player', async () => {
  const context = await testBrowser().context(SMALL);
  const first = await open(context);
  await signIn(first);

  const player = await playerOf(first);
  // Shares the storage of the first page because it is in the same context. That is why `signIn`
  // isn't called for it.
  const second = await open(context);

  // This window tells the first page's player about the replacement. Waiting for it ensures that
  // the first page has already reacted when the second one reloads, so the reload would reveal a
  // lost sign-in.
  await waitForForm(first, 'UiHallTip');
  await second.reload();
  await waitForForm(second, 'UiHallMain');
  expect(await playerOf(second)).toBe(player);
  await context.close();
});

test('a page that replaces a newer one when the player returns to it stays signed in', async () => {
  const context = await testBrowser().context(SMALL);
  const first = await open(context);
  await signIn(first);
  // Browsers close the connections of pages in the background.
  await first.evaluate(() => {
    const { app, hub } = globalThis as any;
    // A page in a test doesn't really go to the background, so the event is emitted by hand and
    // the connection closed separately. Emitting `shown` later brings this page back, which then
    // replaces the second one.
    app.hidden.emit();
    hub.netHelper.close();
  });

  const second = await open(context);
  await waitForForm(second, 'UiHallMain');
  await first.evaluate(() => (globalThis as any).app.shown.emit());
  await waitForForm(second, 'UiHallTip');

  // No `signIn` follows, so reaching the hall proves that the stored sign-in outlived both
  // replacements.
  await first.reload();
  await waitForForm(first, 'UiHallMain');
  await context.close();
});

test('a player can sign in when the browser blocks all storage', async () => {
  const context = await testBrowser().context(SMALL);
  const page = await open(context, () => {
    // A property descriptor whose getter throws. Merely reading `window.localStorage` fails then,
    // before any method is called, as it does in browsers that block storage.
    const refused = {
      get() {
        throw new DOMException('refused', 'SecurityError');
      },
    };
    for (const name of ['localStorage', 'indexedDB']) Object.defineProperty(window, name, refused);
  });

  await signIn(page);
  await context.close();
});

test('the game restarts if the browser does not restore a lost WebGL context', async () => {
  const context = await testBrowser().context(SMALL);
  // Must precede the opening of the page so that the client's timers use the fake clock.
  // Fast-forwarding fires a due timer at most once per jump, so three jumps of 3 seconds give
  // three checks, while a single jump of 9 seconds would give one.
  await context.clock.install();
  const page = await open(context);
  await waitForForm(page, 'uiLoginMain');
  // Starts listening before the context is lost, because the load event could otherwise pass
  // unnoticed. It isn't awaited yet, since the clock has to be moved first.
  const restart = page.waitForEvent('load');
  await page.evaluate(() => (globalThis as any).view.context.getExtension('WEBGL_lose_context').loseContext());

  // The game checks the context every few seconds, and only restarts after the third check.
  for (let checks = 0; checks < 3; checks++) await page.clock.fastForward(3000);
  await restart;
  await waitForForm(page, 'uiLoginMain');
  await context.close();
});

test('a page offers a retry as soon as the client script has failed to load', async () => {
  const context = await testBrowser().context(SMALL);
  let isDown = true;
  // `isDown` is read anew for each request, so changing it later lets the retry through without
  // replacing the route.
  await context.route(/client\.js/, (route) => (isDown ? route.abort() : route.continue()));

  const page = await open(context);
  // Without animations, the link doesn't appear by itself after some time.
  await page.addStyleTag({ content: '#loading * { animation: none !important }' });
  // Hovering waits until the link is visible and can receive the pointer. It happens while the
  // script is still blocked, so the link must have appeared because of the failure.
  await page.getByText('请点击重试').hover();
  isDown = false;
  await page.getByText('请点击重试').click();
  await waitForForm(page, 'uiLoginMain');
  await context.close();
});

test('the loading message stays visible when the browser translates the page', async () => {
  const context = await testBrowser().context(SMALL);
  // The client's script never arrives, so the page keeps showing the message.
  await context.route(/client\.js/, () => {});
  const page = await open(context);
  // Translators put the new text into an element of their own.
  await page.evaluate(() => {
    const message = document.querySelector('#loading img')!.nextSibling as Text;
    message.replaceWith(Object.assign(document.createElement('font'), { textContent: 'Loading' }));
  });

  // `isVisible` answers at once without waiting, so the replaced text has to be visible at this
  // very moment.
  expect(await page.getByText('Loading').isVisible()).toBe(true);
  await context.close();
});

/**
 * Starts a web server that lets browsers keep all files of the client for an hour. `answer` returns the content of the
 * files that differ from those of the built page.
 */
async function openCachingServer(answer: (path: string) => { status?: number; type: string; body: string } | null) {
  const folder = resolve(await buildTestPage());
  const webServer = createServer(async (request, response) => {
    // Set before the branches, so that it also applies to changed answers and to errors such as
    // 404. Tests rely on browsers keeping those too.
    response.setHeader('Cache-Control', 'max-age=3600');
    // `answer` receives the URL as requested, including a query string if there is one. Null means
    // that the file of the built page is sent.
    const changed = answer(request.url!);
    if (changed) response.writeHead(changed.status ?? 200, { 'Content-Type': changed.type }).end(changed.body);
    else if (!(await sendFile(folder, request.url!, request, response))) response.writeHead(404).end();
  });

  // Port 0 lets the system choose a free port, which is known only once the server is listening.
  await once(webServer.listen(0, '127.0.0.1'), 'listening');
  const address = `http://127.0.0.1:${(webServer.address() as AddressInfo).port}`;
  return { folder, address, close: () => void webServer.close() };
}

test('a restart loads the new client and configuration, even if the browser may keep the old files for an hour', async () => {
  const config = await (await fetch(`${testBrowser().hall.address}/resources/appconfig_0.txt`)).text();
  let release = 'old';
  let configRequests = 0;

  // The callback uses `server` although it is only being assigned here. That works because
  // requests arrive after the assignment.
  const server = await openCachingServer((path) => {
    if (path === '/client.js') {
      const client = readFileSync(`${server.folder}/client.js`, 'utf8');
      // Puts a marker in front of the client that shows which version the browser runs. `release`
      // is read at each request, so a copy from the browser's cache would still say "old".
      return { type: 'text/javascript', body: `globalThis.release = '${release}'; ${client}` };
    }

    if (path !== '/resources/appconfig_0.txt') return null;
    // Counts only requests that reach the server; those answered from the browser's cache don't
    // appear here.
    configRequests++;
    return { type: 'text/plain', body: config };
  });

  const context = await testBrowser().context(SMALL);
  const page = await context.newPage();
  await page.goto(server.address);
  await page.waitForFunction(() => (globalThis as any).release === 'old');
  // The first request must be counted before the restart. Otherwise it could arrive late and be
  // mistaken for the second one.
  await expect.poll(() => configRequests).toBe(1);

  release = 'new';
  await page.evaluate(() => (globalThis as any).app.restart());
  await page.waitForFunction(() => (globalThis as any).release === 'new');
  await expect.poll(() => configRequests).toBe(2);
  await context.close();
  server.close();
});

test.each([200, 404])(
  'a player can start the client after the browser has cached an error page with status %i in place of a script',
  async (status) => {
    let isUploaded = false;
    const server = await openCachingServer((path) => {
      // Until the upload, a path such as `/assets/start-x.js` gets the HTML page with the given
      // status, which the browser may keep for an hour. Afterwards the real file is sent.
      const isMissing = path.startsWith('/assets/start-') && !isUploaded;
      return isMissing ? { status, type: 'text/html', body: '<!doctype html>' } : null;
    });

    const context = await testBrowser().context(SMALL);
    const page = await context.newPage();
    /** Opens the page, and returns whether the client has started. */
    const open = async () => {
      // Listens before the navigation, because the error may occur while the page is still
      // loading. The first of the two promises decides; `Promise.race` also handles a later
      // rejection of the other, so an expired wait doesn't surface as an unhandled error.
      const failure = page.waitForEvent('pageerror').then(() => false);
      await page.goto(server.address);
      const success = page.waitForFunction(() => 'hub' in globalThis).then(() => true);
      return Promise.race([failure, success]);
    };

    expect(await open()).toBe(false);
    isUploaded = true;
    // Each attempt opens the page again with the same cache. The cached error page would outlast
    // the polling by far, so success means that the client got past it.
    await expect.poll(open, { interval: 1000 }).toBe(true);
    await context.close();
    server.close();
  },
);

test('scripts that keep their name in an update aren’t preloaded, because Safari would never fetch them again', async () => {
  const context = await testBrowser().context(SMALL);
  const page = await open(context);
  await signIn(page);

  const preloaded = await page
    .locator('link[rel=modulepreload]')
    .evaluateAll((links) => links.map((link) => new URL((link as HTMLLinkElement).href).pathname));
  // Without this check, the next one would also pass if the page had no preload links at all.
  expect(preloaded).not.toEqual([]);
  expect(preloaded.filter((path) => !path.startsWith('/assets/'))).toEqual([]);
  await context.close();
});

test('a browser that can’t draw shows a message on how to fix it', async () => {
  const context = await testBrowser().context(SMALL);
  const page = await open(context, () => {
    // Null is what browsers return when they can't provide a drawing context. The override is
    // installed before the client asks for one.
    HTMLCanvasElement.prototype.getContext = () => null;
  });
  await page.getByText('硬件加速').waitFor();
  await context.close();
});

test('the picture stays visible while the size of the page changes', async () => {
  const context = await testBrowser().context(SMALL);
  const page = await open(context);
  await waitForForm(page, 'uiLoginMain');

  // Everything up to reading the pixel runs in one synchronous call, so the browser can't draw a
  // frame in between. Resizing a canvas clears it, so the resize handler itself has to draw again.
  const pixel = await page.evaluate(() => {
    const { view } = globalThis as any;
    view.canvas.style.width = '50%';
    dispatchEvent(new Event('resize'));
    // Reads a pixel before the next frame is drawn.
    const pixel = new Uint8Array(4);
    view.context.readPixels(0, 0, 1, 1, view.context.RGBA, view.context.UNSIGNED_BYTE, pixel);
    // Leaves out alpha, so that opaque and transparent black both count as empty.
    return [...pixel.slice(0, 3)];
  });

  // An empty canvas is black.
  expect(pixel).not.toEqual([0, 0, 0]);
  await context.close();
});

test('while a phone’s keyboard is open, the game keeps its size and the text field stays visible', async () => {
  const context = await testBrowser().context(SMALL);
  const page = await open(context);
  await waitForForm(page, 'uiLoginMain');
  await page.evaluate(() => {
    const field = document.createElement('input');
    field.style.cssText = 'position:fixed;top:200px;height:20px';
    document.body.append(field);
    field.focus();

    const page = globalThis as any;
    page.resizes = 0;
    // Counts from here on, so size changes during the start don't matter.
    page.app.resized.on(() => page.resizes++);
  });

  /** How often the size of the game has changed, and the place of the field in the page. */
  const measure = () =>
    page.evaluate(() => {
      const { top } = document.querySelector('input')!.getBoundingClientRect();
      return [(globalThis as any).resizes, top];
    });

  // Imitates a keyboard: the height shrinks by 150 while the width stays and a field has the
  // focus. The field moves up by the same amount, from 200 to 50, and the game reports no new
  // size.
  await page.setViewportSize({ ...SMALL, height: 120 });
  await expect.poll(measure).toEqual([0, 50]);
  await page.setViewportSize(SMALL);
  await expect.poll(measure).toEqual([0, 200]);

  // The player turns the phone, opens the keyboard, and turns the phone back.
  await page.setViewportSize({ width: 270, height: 300 });
  await expect.poll(measure).toEqual([1, 200]);
  await page.setViewportSize({ ...SMALL, height: 120 });
  // The width has changed, so the game resizes a second time. The field again moves by 150, which
  // matches the full height of 270 for this orientation and not the 300 of the previous one.
  await expect.poll(measure).toEqual([2, 50]);
  await context.close();
});

test('in the native app, the page sets the search path for updated files before it requests any client file', async () => {
  const context = await testBrowser().context(SMALL);
  const steps: string[] = [];

  context.on('request', (request) => {
    // Matches both the client script and the start script, which is why "client" is expected twice
    // below.
    if (/client\.js|start-/.test(request.url())) steps.push('client');
  });

  // Runs in the test's process and can therefore write to `steps`, which code in the page can't
  // reach. Folders and requests end up in one list, so their order can be compared.
  await context.exposeFunction('recordSearchPaths', (folders: string[]) => steps.push(...folders));
  await open(context, () => {
    localStorage.setItem('BUILD_TIME', '7');
    localStorage.setItem('SEARCH_PATH', '["update"]');
    const setSearchPaths = (globalThis as any).recordSearchPaths;
    // The file's time equals the stored `BUILD_TIME`, both 7, so the stored search path belongs to
    // this build.
    const fsUtils = { exists: () => true, readText: () => '{"time":7}', setSearchPaths };
    Object.assign(globalThis, { nativeBridge: {}, fsUtils });
  });

  await expect.poll(() => steps).toEqual(['update', 'client', 'client']);
  await context.close();
});

test('in the native app, the client starts from the package if an update is damaged', async () => {
  const context = await testBrowser().context(SMALL);
  let folders: string[] = [];
  await context.exposeFunction('useFolders', (paths: string[]) => {
    folders = paths;
  });
  // Plays the damaged update: the client script fails as long as the folders set last include the
  // update. Once the page has switched to the package alone, the same request succeeds.
  await context.route(/client\.js/, (route) => (folders.includes('own/update') ? route.abort() : route.continue()));

  const page = await open(context, () => {
    // Assigns only if nothing is stored. This script runs again when the page reloads, and a plain
    // assignment would bring back the search path that the page has just given up.
    localStorage.BUILD_TIME ??= '7';
    localStorage.SEARCH_PATH ??= '["own/update","package"]';
    const setSearchPaths = (globalThis as any).useFolders;
    const files = { writablePath: 'own/', exists: () => true, readText: () => '{"time":7}', writeText: () => {} };
    Object.assign(globalThis, { nativeBridge: {}, fsUtils: { ...files, setSearchPaths } });
  });

  await waitForForm(page, 'uiLoginMain');
  expect(folders).toEqual(['package']);
  await context.close();
});

test('in the native app, players can share a screenshot', async () => {
  const context = await testBrowser().context(SMALL);
  const page = await open(context, () => {
    const saveJpeg = async (_path: string, pixels: Uint8Array, width: number, height: number) => {
      // Reads the four bytes of each pixel as one number and counts the different colors. A blank
      // picture has a single color, a drawn scene has thousands; below 1000 it counts as empty.
      const colors = new Set(new Uint32Array(pixels.buffer));
      Object.assign(globalThis, { saved: { width, height, isEmpty: colors.size < 1000 } });
      return true;
    };
    Object.assign(globalThis, { nativeBridge: {}, fsUtils: { exists: () => false, saveJpeg } });
  });

  await page.waitForFunction(() => !!(globalThis as any).hub?.shareHelper);
  const saveScreenshot = () =>
    page.evaluate(async () => {
      const { hub } = globalThis as any;
      await hub.shareHelper.startShare('', '2', 1, '', '');
      return (globalThis as any).saved;
    });
  // Shares again until the picture is right, because the first attempts may come before the scene
  // is drawn. The size must be that of the page, 480 by 270.
  await expect.poll(saveScreenshot).toEqual({ ...SMALL, isEmpty: false });
  await context.close();
});

test('the page requests the list of server addresses before any image, and retries an image that failed to load', async () => {
  const context = await testBrowser().browser.newContext({ viewport: SMALL });
  const order: string[] = [];
  // Adds "appconfig" or "scene-" for a matching URL and nothing for others, so the first entry
  // tells which kind was requested first.
  context.on('request', (request) => order.push(...(request.url().match(/appconfig|scene-/) ?? [])));

  let requestCount = 0;
  // The counter is 0 at the first request, which is aborted, and 1 at the second, which goes
  // through. A count of 2 therefore means that the client has retried.
  await context.route(/scene-moon/, (route) => (requestCount++ ? route.continue() : route.abort()));
  await open(context);
  await expect.poll(() => requestCount, { timeout: 30_000 }).toBe(2);
  expect(order[0]).toBe('appconfig');
  await context.close();
});

test('a portrait that is a drawing isn’t shown, because a tiny file could freeze the page of everybody who sees it', async () => {
  const context = await testBrowser().context(SMALL);
  const drawing = '<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8"/>';
  const photo = 'R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7';
  // The portraits come from another origin, so without this header the browser could refuse them
  // for that reason alone.
  const headers = { 'Access-Control-Allow-Origin': '*' };
  await context.route('**/drawing', (route) => route.fulfill({ headers, contentType: 'image/svg+xml', body: drawing }));
  await context.route('**/photo', (route) =>
    route.fulfill({ headers, contentType: 'image/gif', body: Buffer.from(photo, 'base64') }),
  );

  const page = await open(context);
  await page.waitForFunction(() => !!(globalThis as any).hub?.assetHelper);
  // Turns a refused picture into null, so that both outcomes can be compared as plain values.
  const widthOf = (url: string) =>
    page.evaluate(
      (url) =>
        (globalThis as any).hub.assetHelper.load_remote_img(url).then(
          ({ width }: { width: number }) => width,
          () => null,
        ),
      url,
    );
  // The photo is the control: its width of 1 shows that loading works, so null for the drawing
  // comes from its being refused.
  expect([
    await widthOf('https://portraits.example/photo'),
    await widthOf('https://portraits.example/drawing'),
  ]).toEqual([1, null]);
  await context.close();
});
