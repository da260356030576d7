import { afterEach, expect, test, vi } from 'vitest';
import { waitFor } from '../../../testing/waitFor.ts';
import { setSession } from '../../demo/setSession.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { LoginService } from '../../net/login/LoginService.ts';
import { MyApp } from './MyApp.ts';

const originalEnv = { ...env };
afterEach(() => {
  Object.assign(env, originalEnv);
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

test.each([
  ['has expired', 1],
  ['is still valid', 1e11],
])('in a host page, the player who is signed in there plays, even if a stored login %s', async (_, out_time) => {
  vi.spyOn(log, 'write').mockReturnValue();
  env.framed = true;

  const request = vi.fn(async (_url: string, _form: object) => null);
  const login = { show: () => {}, getToggleIsCheck: () => true };
  const ignoresCalls: any = new Proxy({}, { get: () => () => {} });

  Object.assign(hub, {
    addFeatures: async () => {},
    uiManager: {
      getUiFrm: (_name: string, use: (form: object) => void) => use(login),
      getUiFrmPromise: async () => null,
      HideFrm: () => {},
    },
    remoteAssetsHelper: { load_res: async () => null },
    httpHelper: { request, getForm: () => ({}) },
    Gh5Sdk: {
      login: (_app: number, _merchant: number, { success }: any) => success({ openId: 'o', unionId: 'u', token: 't' }),
    },
    thinkingHelper: ignoresCalls,
    UiWaiting: ignoresCalls,
    loginService: new LoginService(),
  });

  hub.loginService.initLoginStrategy();
  hub.loginService.setAutoLoginData({ user_id: 500001, out_time } as any);
  await new MyApp().on_load_remote_config_over(0);
  await waitFor(() => expect(request).toHaveBeenCalled());
  expect(request.mock.lastCall![1]).toMatchObject({ account: 'u', regType: 'h5_official' });
  // The host page needs both for payments.
  expect([hub.loginService.getUnionId(), hub.loginService.getSessionKey()]).toEqual(['u', 't']);
});

test('if a second login follows while the hall is still being prepared, the hall opens only once', async () => {
  const [init, restoreScene] = [vi.fn(), vi.fn()];
  let finishDrawing = () => {};
  const drawing = new Promise<boolean>((done) => {
    finishDrawing = () => done(false);
  });

  Object.assign(hub, {
    // `init` must be called during the login, because the code of this manager may not have been loaded before.
    shushuPushManager: { init },
    uiManager: { get_loaded_ui: () => null, getUIVisible: () => false },
    storyGuideHelper: { isGuideIng: true, checkCurGuideState: () => drawing },
    userManager: { updateTitle: () => {} },
    loginService: { restoreScene },
  });
  setSession({ loginState: true });

  const myApp = new MyApp();
  const logins = [myApp.on_tcp_login_success(), myApp.on_tcp_login_success()];

  finishDrawing();
  await Promise.all(logins);
  expect(init).toHaveBeenCalled();
  expect(restoreScene).toHaveBeenCalledOnce();
});

test.each<[string, Response, string, object?]>([
  ['the client is missing because of an update', new Response(null, { status: 404 }), '更新'],
  [
    'a hotspot sends its login page instead of the client',
    new Response('<!doctype html>', { headers: { 'Content-Type': 'text/html; charset=utf-8' } }),
    '重新连接',
  ],
  ['the client on the server starts with another script', new Response('import"./assets/start-new.js"'), '更新'],
  ['the client on the server is still the same', new Response('import"./assets/MyApp.ts"'), '重新连接'],
  ['the web server is overloaded', new Response('<!doctype html>', { status: 503 }), '重新连接'],
  ['a native app has a damaged file', new Response('import"./assets/MyApp.ts"'), '更新', { manager: () => {} }],
])('when a window can’t be loaded, its button says how to go on (%s)', async (_, response, button, fsUtils) => {
  vi.stubGlobal('fsUtils', fsUtils);
  const setBtnText = vi.fn();
  const dialog = new Proxy({ setBtnText }, { get: (target, name) => Reflect.get(target, name) ?? (() => {}) });
  Object.assign(hub, {
    netHelper: { WsState: 1 },
    uiManager: { getUiFrm: (_name: string, use: (form: object) => void) => use(dialog) },
  });
  vi.spyOn(globalThis, 'fetch').mockResolvedValue(response);

  await new MyApp().on_load_bundle_err('UiShop');
  expect(setBtnText.mock.lastCall![0]).toBe(button);
});
