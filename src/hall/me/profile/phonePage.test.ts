/*
 * Drives the page for binding a phone number with a virtual clock, and checks the toasts that its
 * requests lead to. Each test puts its own services on the shared `hub`, builds the page on the
 * canvas and taps its buttons. The first test replaces the services themselves, while the second
 * keeps the real ones and replaces only the platform's `request` beneath them.
 */
import { expect, test, vi } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { AppConfig } from '../../../core/config/AppConfig.ts';
import { D } from '../../../core/config/D.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { HttpHelper } from '../../../net/http/HttpHelper.ts';
import { UserManager } from '../../../services/player/UserManager.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import { HttpToH5 } from '../../start/HttpToH5.ts';
import { BindTelephone, phonePage } from './phonePage.ts';

const tap = (node: Node) => node.component(UIEventListener)!.onClick!({} as never);

test('a failed request to bind a phone isn’t reported as a wrong number or code', async () => {
  const time = setClock(new VirtualClock());
  const stop = app.run();
  const hall = new FakeHall();
  D.globalConfig = {};

  // Read by `tel_login2` on every call, so the loop below can change the answer between two taps.
  let account: object | null = null;
  Object.assign(hub, {
    userManager: new UserManager(),
    httpToH5: { isAvailable: true, get_sms: async () => null, tel_login2: async () => account },
    httpHelper: { getForm: () => ({}), request: async () => null },
  });

  const node = buildNode(phonePage, 'phone', app.scene.canvas);
  const { telephone, code, btn_getCode, btn_bindPhone } = fieldsOf(node, phonePage);

  new BindTelephone(node, () => {}).show();
  telephone.text = '13812345678';
  code.text = '1234';

  // Each tap fails at a different step. The first gets no answer to the code request, the second
  // none from the login. For the third the login succeeds, but the request through `httpHelper`
  // returns null.
  for (const button of [btn_getCode, btn_bindPhone, btn_bindPhone]) {
    tap(button);
    await time.pass(1000);
    if (button === btn_bindPhone) account = { code: 0, data: { unionId: 'a' } };
  }

  expect(hall.toasts).toEqual(Array(3).fill('您的数据迷路了，赶快重新试试吧~'));
  stop();
  // Removes the page so that the next test starts with an empty canvas.
  app.scene.canvas.removeChildren();
});

test('in the mini-game, the code is requested from the configured account service, if there is one', async () => {
  const time = setClock(new VirtualClock());
  const stop = app.run();
  const hall = new FakeHall();
  D.globalConfig = {};
  Object.assign(hub, { userManager: new UserManager(), httpToH5: new HttpToH5(), httpHelper: new HttpHelper() });

  const urls: string[] = [];
  const request = ({ url, success, fail }: any) => {
    urls.push(url);
    // Imitates the platform, which refuses an address without a scheme through `fail` and doesn't
    // throw.
    if (url.startsWith('https://')) success({ statusCode: 200, data: { code: 0 } });
    else fail({ errMsg: 'request:fail invalid url' });
  };
  vi.stubGlobal('wx', { request });
  env.miniGame = true;

  const node = buildNode(phonePage, 'phone', app.scene.canvas);
  const { telephone, btn_getCode } = fieldsOf(node, phonePage);
  new BindTelephone(node, () => {}).show();
  telephone.text = '13812345678';

  for (const url of ['', 'https://account.test']) {
    // The services already exist at this point, so the address has to be read when a request is
    // made.
    AppConfig.ACCOUNT_URL = url;
    tap(btn_getCode);
    await time.pass(1000);
  }

  expect(hall.toasts).toEqual(['功能暂未开放,尽请期待!', '发送成功']);
  // Two taps leave just one address: the first ends with a toast and never reaches `request`.
  expect(urls).toEqual(['https://account.test/account/v1/get_sms']);
  // The flag and the `wx` global outlive the test unless they are reset.
  env.miniGame = false;
  vi.unstubAllGlobals();
  stop();
});
