import { expect, test, vi } from 'vitest';
import { hub } from '../../hub.ts';
import { showPositions } from './showPositions.ts';

test.each([
  ['elsewhere', false, undefined, ['uibfgpsinfo'], ''],
  ['with permission', true, true, ['uibfgpsinfo'], ''],
  ['permission not requested yet', true, undefined, ['uibfgpsinfo', 'UigpsTip'], '确定'],
  ['permission refused', true, false, ['UigpsTip'], '去设置'],
])('opening the positions of friends: %s', async (_, isMiniGame, isAllowed, opened, button) => {
  const names: string[] = [];
  const tip = { setBtnText: vi.fn(), scheduleOnce: vi.fn() };
  const form = new Proxy(tip, { get: (own: any, name) => own[name] ?? (() => {}) });
  const getSetting = async () => ({ authSetting: { 'scope.userLocation': isAllowed } });
  hub.miniGame = { isMiniGame, getSetting } as never;
  hub.uiManager = {
    getUiFrm: (name: string, use: (form: object) => void) => {
      names.push(name);
      use(form);
    },
  } as never;
  await showPositions();
  expect(names).toEqual(opened);
  expect(tip.setBtnText.mock.calls.flat()[0] ?? '').toBe(button);
  // The platform's own button covers the one that leads to its settings.
  expect(tip.scheduleOnce).toHaveBeenCalledTimes(button === '去设置' ? 1 : 0);
});
