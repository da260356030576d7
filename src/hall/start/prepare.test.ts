/*
 * Runs `prepareLogin` against a hub that has only the helpers it needs, and checks two of its
 * parts: the time limit for finding the city, and the list of banned words.
 */
import { expect, test } from 'vitest';
import { AppConfig } from '../../core/config/AppConfig.ts';
import { wordFilter } from '../../core/text/WordFilter.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { prepareLogin } from './prepare.ts';

test('the login screen waits two seconds at most for the player’s city, also on the mini-game platform', async () => {
  const time = setClock(new VirtualClock());
  AppConfig.HTTPIP = 'https://location.test';
  // The platform ends a request only after a minute.
  const httpHelper = { ipData: null, getHttpJson: () => new Promise(() => {}) };
  const remoteAssetsHelper = { load_res: async () => null };
  Object.assign(hub, { httpHelper, remoteAssetsHelper, uiManager: { getUiFrmPromise: async () => null } });

  let isReady = false;
  void prepareLogin().then(() => {
    isReady = true;
  });
  // Just past the limit of two seconds. The request is still open then, so the city has to be the
  // fallback.
  await time.pass(2100);
  expect([isReady, httpHelper.ipData]).toEqual([true, { city: '未知' }]);
});

test('the last banned word is also masked if the list ends with a line break', async () => {
  AppConfig.HTTPIP = '';
  // Splitting at the comma alone would leave the line break in the second word, which would then
  // not match the text below.
  const remoteAssetsHelper = { load_res: async () => '外挂,代练\r\n' };
  Object.assign(hub, { httpHelper: {}, remoteAssetsHelper, uiManager: { getUiFrmPromise: async () => null } });

  await prepareLogin();
  expect(wordFilter.doString('外挂和代练')).toBe('**和**');
});
