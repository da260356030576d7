/*
 * Walks one page from the login through the settings, two stacked windows, the mail and a task,
 * then compares the coins stored on the hall server with the expected total. Each step starts from
 * the window that the step before left open, so the order of the taps matters.
 */
import { expect, test } from 'vitest';
import { fingerOn } from './fingerOn.ts';
import { useTestBrowser } from './useTestBrowser.ts';

const { problems, testBrowser, openPage } = useTestBrowser();

test('a player changes a setting, reads the privacy policy, and collects rewards from the mail and a task', async () => {
  const page = await openPage();
  const { spot, tap } = fingerOn(page);

  await tap('uiLoginMain/Toggle_gou', 'uiLoginMain/Toggle_gou/on');
  await tap('uiLoginMain/btn_start', '!uiLoginMain');

  await tap('UiHallMain/btn_setting', 'UiHallSetting/toggles/chupaifangda/off');
  await tap('UiHallSetting/toggles/chupaifangda', 'UiHallSetting/toggles/chupaifangda/on');
  // The reload discards the page's state, so the next tap finds the switch on only if the setting
  // was stored.
  await page.reload();
  await tap('UiHallMain/btn_setting', 'UiHallSetting/toggles/chupaifangda/on');

  await tap('UiHallSetting/togGroup/2', 'UiHallSetting/btns2/yszc');
  await tap('UiHallSetting/btns2/yszc', 'UiActRule/label_content/label_item');
  // A phone's back key closes both windows, even if the player doesn't touch the screen in between.
  const goBackFrom = async (window: string) => {
    const isOpen = !!(await spot(window));
    if (isOpen) await page.goBack();
    return isOpen;
  };
  // The rules window was opened from the settings, so it has to close first. The pass that goes
  // back still returns true; only a later pass that finds the window gone ends the poll.
  for (const window of ['UiActRule', 'UiHallSetting'])
    await expect.poll(() => goBackFrom(window), { interval: 3000 }).toBe(false);

  await tap('UiHallMain/btn_mail', 'UiHallMail/btn_get');
  await tap('UiHallMail/btn_get', 'UiPropRewards/cancelBtn');
  await tap('UiPropRewards/cancelBtn', '!UiPropRewards');
  await tap('UiHallMail/btnClose', '!UiHallMail');

  await tap('UiHallMain/btn_freecoin', 'uiActBtnCollectNew/UiHallTask');
  await tap('uiActBtnCollectNew/UiHallTask', 'UiHallTask/getBtn');
  await tap('UiHallTask/getBtn', 'UiPropRewards/cancelBtn');

  // Read from the server, not from the page: 121,000 coins, so a reward that is missing or paid
  // twice fails here.
  expect(testBrowser().hall.players.playersInRoom(0)[0]!.user.gold_bean).toBe(100_000 + 20_000 + 1_000);
  expect(await page.evaluate(() => [...(globalThis as any).missing])).toEqual([]);
  expect(problems).toEqual([]);
});
