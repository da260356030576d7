import { afterEach, expect, test, vi } from 'vitest';
import { soon } from '../../../testing/soon.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { LoginService } from '../../net/login/LoginService.ts';
import { MyApp } from './MyApp.ts';

const plainEnv = { ...env };
afterEach(() => {
  Object.assign(env, plainEnv);
  vi.restoreAllMocks();
});

test('in a host page a stored login that has run out leads back to the same player', async () => {
  vi.spyOn(log, 'write').mockReturnValue();
  env.framed = true;
  const request = vi.fn(async (_url: string, _form: object) => null);
  const login = { show: () => {}, getToggleIsCheck: () => true };
  const nothing: any = new Proxy({}, { get: () => () => {} });
  Object.assign(hub, {
    addFeatures: async () => {},
    uiManager: {
      getUiFrm: (_name: string, use: (form: object) => void) => use(login),
      getUiFrmPromise: async () => null,
      HideFrm: () => {},
    },
    remoteAssetsHelper: { load_res: async () => null },
    httpHelper: { request, getForm: () => ({}) },
    Gh5Sdk: { login: (_app: number, _merchant: number, { success }: any) => success({ openId: 'o', unionId: 'u' }) },
    thinkingHelper: nothing,
    UiWaiting: nothing,
    loginService: new LoginService(),
  });
  hub.loginService.initLoginStrategy();
  hub.loginService.setAutoLoginData({ user_id: 500001, out_time: 1 } as any);
  await new MyApp().on_load_remote_config_over(0);
  await soon(() => expect(request).toHaveBeenCalled());
  expect(request.mock.lastCall![1]).toMatchObject({ account: 'u', regType: 'h5_official' });
});

test('each login lets recommendations be shown: what hears them may have come only with it', async () => {
  const init = vi.fn();
  Object.assign(hub, {
    shushuPushManager: { init },
    uiManager: { get_loaded_ui: () => null },
    storyGuideHelper: { checkCurGuideState: async () => false },
  });
  await new MyApp().on_tcp_login_success();
  expect(init).toHaveBeenCalled();
});
