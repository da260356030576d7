/*
 * Runs `h5Sdk` against a faked window and `MessageChannel`. Whatever is posted, to a page or
 * through the port, lands in `sent`, while `respond` plays the host page by calling the listener
 * that `init` puts on the port, so it needs `init` first. The reply handlers record their calls in
 * `results`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { h5Sdk } from './h5Sdk.ts';
import { hostPage } from './hostPage.ts';

const plainEnv = { ...env };
const player = { openId: 'o', token: 't', unionId: 'u' };
/**
 * Looks up `sent` at each call, so it follows the new array that `beforeEach` assigns.
 */
const port: any = { postMessage: (message: unknown) => sent.push(message) };
let sent: unknown[];
let results: unknown[];
const reply = {
  success: (data: unknown) => void results.push(['yes', data]),
  fail: (data: unknown) => void results.push(['no', data]),
};
const respond = (data: unknown, isTrusted = true) => port.onmessage({ isTrusted, data });
const page = (name: string) => ({ postMessage: (...message: unknown[]) => sent.push([name, ...message]) });

beforeEach(() => {
  vi.spyOn(log, 'write').mockReturnValue();
  [sent, results] = [[], []];
  env.framed = true;
  hostPage.origin = 'https://host.cn';
  vi.stubGlobal('window', { opener: null, parent: page('parent') });
  vi.stubGlobal(
    'MessageChannel',
    class {
      port1 = port;
      port2 = 'other end';
    },
  );
});
afterEach(() => {
  Object.assign(env, plainEnv);
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test('each command gets the host page’s response', () => {
  const sdk = new h5Sdk();
  sdk.init();
  sdk.login(1, 2, reply);
  sdk.exitGame();
  expect(sent).toEqual([
    ['parent', '---young-rpc-shake-hands-message-request---', 'https://host.cn', ['other end']],
    { cmd: 'login', params: { appId: 1, mchId: 2 } },
    { cmd: 'goHome', params: {} },
  ]);

  // The first two commands have no handler, the string yields an undefined command, and null is
  // dropped before it is destructured.
  for (const invalid of [{ cmd: 'buy', ok: true }, { cmd: 7 }, 'text', null]) respond(invalid);
  // Without the `isTrusted` check this would reach `fail` and add an entry to `results`.
  respond({ cmd: 'login', ok: false }, false);
  respond({ cmd: 'goHome', ok: true });
  expect(results).toEqual([]);
  respond({ cmd: 'login', ok: true, data: player });
  sdk.login(1, 2, reply);
  respond({ cmd: 'login', ok: false, data: 'closed' });
  expect(results).toEqual([
    ['yes', player],
    ['no', 'closed'],
  ]);
});

test('a game that was opened by one page and is embedded in another connects to the page that opened it', () => {
  vi.stubGlobal('window', { opener: page('opener'), parent: page('parent') });
  new h5Sdk().init();
  expect(sent[0]).toContain('opener');
});

test('in a page that isn’t embedded, functions of the host page throw an error', () => {
  // Must be set before the constructor, which picks the client once. `init` then does nothing, and
  // only sending a command throws.
  env.framed = false;
  const sdk = new h5Sdk();
  sdk.init();
  expect(() => sdk.exitGame()).toThrow('Method not implemented.');
});
