/*
 * Checks which windows showPositions opens, and in which order, for each state of the location
 * permission. The fake getUiFrm records each name and runs the setup at once on one shared form,
 * whose spies reveal the button's label and whether anything was scheduled.
 */
import { expect, test, vi } from 'vitest';
import { hub } from '../../hub.ts';
import { showPositions } from './showPositions.ts';

test.each([
  ['in a browser, the window with the players’ positions opens', false, undefined, ['uibfgpsinfo'], ''],
  [
    'on a mini-game platform, players who share their position see the other players’ positions',
    true,
    true,
    ['uibfgpsinfo'],
    '',
  ],
  [
    'players who haven’t been asked to share their position see the other players’ positions, and are asked to share their own',
    true,
    undefined,
    ['uibfgpsinfo', 'UigpsTip'],
    '确定',
  ],
  ['players who refuse to share their position only see a link to the settings', true, false, ['UigpsTip'], '去设置'],
])('%s', async (_, isMiniGame, isAllowed, opened, button) => {
  const names: string[] = [];
  // The fake scheduleOnce never runs its callback, so the fake platform needs no
  // createOpenSettingButton.
  const tip = { setBtnText: vi.fn(), scheduleOnce: vi.fn() };
  // Any other method of a window does nothing, which lets the setup code run without a real
  // dialog.
  const form = new Proxy(tip, { get: (own: any, name) => own[name] ?? (() => {}) });
  const getSetting = async () => ({ authSetting: { 'scope.userFuzzyLocation': isAllowed } });

  hub.miniGame = { isMiniGame, getSetting } as never;
  hub.uiManager = {
    getUiFrm: (name: string, use: (form: object) => void) => {
      names.push(name);
      use(form);
    },
  } as never;

  await showPositions();
  expect(names).toEqual(opened);
  // Takes the first argument of the first call, the label of the OK button. It falls back to an
  // empty string if no tip was opened.
  expect(tip.setBtnText.mock.calls.flat()[0] ?? '').toBe(button);
  // A button of the platform is placed over the dialog's button, but only if the dialog leads to the platform's
  // settings.
  expect(tip.scheduleOnce).toHaveBeenCalledTimes(button === '去设置' ? 1 : 0);
});
