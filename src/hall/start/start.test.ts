/*
 * Plays the whole start of the client against a real local server: signing in, reloading, being
 * signed out, and failures while loading. `openPage` stands for loading the page, and a second
 * call for reloading it: the modules are new, but `stores` and the server remain. Tests then tap
 * and wait through the helpers it returns. Each test gets a fresh server and empty stores, and has
 * to assign `page`, which is closed after the test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { HallServer } from '../../../localhall/HallServer.ts';
import { PatientClock } from '../../../testing/PatientClock.ts';
import { waitFor } from '../../../testing/waitFor.ts';
import { setClock } from '../../engine/clock.ts';
import type { Node } from '../../engine/Node.ts';
import { MemoryStore, type TextStore } from '../../engine/storage.ts';
import type { WindowName } from '../../ui/forms/Forms.ts';

/** The clock shared by the server and all pages. */
const time = setClock(new PatientClock());
let hall: HallServer;
let page: Awaited<ReturnType<typeof openPage>>;
/** The browser's storage, which is kept between page loads. */
let stores: { texts: TextStore; secrets: TextStore };

beforeEach(async () => {
  stores = { texts: new MemoryStore(), secrets: new MemoryStore() };
  hall = new HallServer();
  await hall.start();
});
afterEach(async () => {
  // The client goes first, so that it doesn't see its server disappear. A test may have closed the
  // page already.
  page.close();
  await hall.stop();
});

/**
 * Starts the client from scratch, with all modules loaded again. Files that match `held` don't arrive until `release`
 * is called.
 */
async function openPage(held?: RegExp) {
  // Modules imported from here on are new instances without state from the previous page. They
  // have to be imported dynamically, as the imports at the top still refer to the old instances.
  vi.resetModules();

  const clocks = await import('../../engine/clock.ts');
  const { setStorage } = await import('../../engine/storage.ts');
  const { protectedStore } = await import('../../engine/protectedStore.ts');
  const { files } = await import('../../engine/assets/files.ts');
  const { log } = await import('../../engine/log.ts');
  const { app } = await import('../../engine/app.ts');
  const { tap } = await import('../../../testing/fakeFinger.ts');
  const { boot } = await import('../../boot.ts');
  const { hub } = await import('../../hub.ts');

  // The new clock module knows nothing of the shared clock, so it has to be set again for each
  // page.
  clocks.setClock(time);
  setStorage(stores.texts);

  // The methods are bound to the store, because they would otherwise run with `protectedStore` as
  // `this`.
  for (const name of ['get', 'set', 'remove'] as const) {
    Object.assign(protectedStore, { [name]: stores.secrets[name].bind(stores.secrets) });
  }

  vi.stubGlobal('WebSocket', WebSocket);
  const read = files.text;
  let release = () => {};
  // The function passed to the promise runs at once, so `release` already has its final value when
  // it is returned below.
  const released = new Promise<void>((done) => {
    release = done;
  });

  // Relative addresses are resolved against the local server. A held file is not even requested
  // before the release.
  files.text = async (url) => {
    if (held?.test(url)) await released;
    return read(new URL(url, hall.address).href);
  };

  log.write = () => {};
  // A restart is only recorded. Tests that need one open the next page themselves.
  app.restart = vi.fn();
  // Storage, files and connections have to be replaced before this, so that the client never
  // starts with the real ones.
  boot();

  const stop = app.run();
  // Not awaited, because the start may hang on held files, and the test must get the page to
  // release them.
  void hub.myApp.start();

  const { uiManager } = hub;
  // Waits until the window is visible and returns it. The name is passed to `expect` so that a
  // failure tells which window was missing.
  const seen = async <Name extends WindowName>(name: Name) => {
    await waitFor(() => expect(uiManager.getUIVisible(name), name).toBe(true));
    return uiManager.get_loaded_ui(name)!;
  };

  const gone = (name: WindowName) => waitFor(() => expect(uiManager.getUIVisible(name), name).toBe(false));
  /** Taps after a pause, as a person would: windows move while they open, and buttons need time between taps. */
  const touch = async (node: Node) => {
    // The position is read after the pause, when the window has stopped moving.
    await time.pass(600);
    tap(node.worldPosition.x, node.worldPosition.y);
  };
  const backdrop = () => app.scene.canvas.child('background')!.active;

  return { app, hub, seen, gone, touch, backdrop, release, close: () => [stop(), hub.netHelper.close()] };
}

test('a player signs in, returns to the hall automatically after a reload, and has to sign in again after a login elsewhere', async () => {
  page = await openPage();

  const login = await page.seen('uiLoginMain');
  // The agreements aren't accepted yet, so this tap must not sign in. The same tap works once the
  // box is ticked.
  await page.touch(login.btn_start);
  expect(page.hub.loginService.last_login_data).toBeNull();
  await page.touch(login.Toggle_gou.node);
  await page.touch(login.btn_start);

  const main = await page.seen('UiHallMain');
  await page.gone('uiLoginMain');

  const uid = Number(page.hub.loginService.last_login_data!.user_id);
  await waitFor(() => expect(main.lbname.text).toContain(`${uid}`));
  await waitFor(() => expect(page.backdrop()).toBe(false));
  page.close();

  // The stores still hold the login, so the hall opens without a tap.
  page = await openPage();
  await page.seen('UiHallMain');
  await page.gone('uiLoginMain');
  expect(hall.isOnline(uid)).toBe(true);

  hall.kick(uid);

  const dialog = await page.seen('UiHallTip');
  expect(dialog.lbmsg.text).toContain('您的账号已在其他设备登录');
  // Returning to the page must not take the session back from the other device.
  page.app.hidden.emit();
  page.app.shown.emit();
  await page.touch(dialog.btnok);
  expect(page.app.restart).toHaveBeenCalledOnce();
  expect(page.hub.netHelper.WsState).toBe(0);
  page.close();

  page = await openPage();

  // The session is gone, but the accepted agreements are still stored, so one tap on the start
  // button is enough.
  const secondLogin = await page.seen('uiLoginMain');
  expect(secondLogin.getToggleIsCheck()).toBe(true);

  let finishCheck = (_isGuiding: boolean) => {};
  // Holds the start between the login and the hall until `finishCheck` is called. Otherwise this
  // state would pass too quickly to be checked.
  const state = vi.spyOn(page.hub.storyGuideHelper, 'checkCurGuideState').mockReturnValue(
    new Promise((done) => {
      finishCheck = done;
    }),
  );

  await page.touch(secondLogin.btn_start);
  await waitFor(() => expect(state).toHaveBeenCalled());
  // The player is signed in, but the hall hasn't loaded yet: the login button must be covered.
  expect(page.hub.uiManager.getUIVisible('UiWaiting')).toBe(true);
  finishCheck(false);
  await page.seen('UiHallMain');
  await page.gone('uiLoginMain');
  await page.gone('UiWaiting');

  // When the server ends the session, the login screen returns, in front of its backdrop.
  page.hub.myApp.on_show_login_window('', '');
  await page.seen('uiLoginMain');
  // Unlike after the login elsewhere, the box is no longer ticked, so the player has to agree
  // again.
  expect([secondLogin.getToggleIsCheck(), page.backdrop(), page.hub.uiManager.getUIVisible('UiHallMain')]).toEqual([
    false,
    true,
    false,
  ]);
});

test('if a configuration table can’t be loaded, the player is asked to retry', async () => {
  // Has to happen before the page opens, because the tables are loaded during the start.
  delete hall.resources.ab_config!.shopGoods;
  page = await openPage();

  const dialog = await page.seen('UiHallTip');
  expect(dialog.lbmsg.text).toContain('当前网络不稳定,请点击重试');
  expect(page.hub.uiManager.getUIVisible('uiLoginMain')).toBe(false);
  await page.touch(dialog.btnok);
  expect(page.app.restart).toHaveBeenCalledOnce();
});

test.each([/appconfig/, /all_/])(
  'while files matching %s don’t load, the player can restart; once they arrive, the start continues',
  async (held) => {
    page = await openPage(held);
    // Every attempt moves the clock on by another second, until the client has waited long enough
    // to show the dialog.
    await waitFor(async () => {
      await time.pass(1000);
      expect(page.hub.uiManager.getUIVisible('UiHallTip')).toBe(true);
    });

    // The dialog has to close by itself: nobody taps its button, and the same start goes on to the
    // login screen.
    page.release();
    await page.seen('uiLoginMain');
    await page.gone('UiHallTip');
  },
);

test('under maintenance the player sees only the maintenance page', async () => {
  // The value 2 selects the page `ser-error-2.html`. The maintenance has to win even though `hall`
  // is set as well.
  Object.assign(hall.control, { h5_ser_err: 2, hall: 99 });
  page = await openPage();
  const { webView, bg_root } = await page.seen('UiUpdater');
  await waitFor(() => expect(bg_root.active).toBe(true));
  expect(webView.url).toBe(`${hall.address}/project/h5/zh-CN/settings/ser-error-2.html`);
  // The start must not get as far as preloading.
  expect(page.hub.uiManager.get_loaded_ui('UiPreload')).toBeNull();
});
