import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Bench } from '../tools/browser.ts';

let bench: Bench;
let page: Page;
const problems: string[] = [];

beforeAll(async () => {
  bench = await Bench.open();
  page = await bench.page(undefined, '', (text) => problems.push(text));
});
afterAll(() => bench.close());

/** Where a node is on the screen, by its form and the end of its path; null while it isn't shown. */
function spot(place: string): Promise<[number, number] | null> {
  return page.evaluate((place) => {
    const { hub, app } = globalThis as any;
    const [form = '', ...names] = place.split('/');
    const fits = (node: any, at = names.length - 1): boolean =>
      at < 0 || (node?.name.split('@')[0] === names[at] && fits(node.parent, at - 1));
    let found: any = null;
    hub?.uiManager?.get_loaded_ui(form)?.node.walk((node: any) => {
      if (!found && node.activeInTree && fits(node)) found = node;
    });
    if (!found) return null;
    const { x, y } = found.worldPosition;
    return [app.screen.width / 2 + x * app.scale, app.screen.height / 2 - y * app.scale];
  }, place);
}

/** Taps until it shows, as a tap on a button that still moves or waits is lost. A "!" stands for what has to go. */
async function tap(place: string, outcome: string): Promise<void> {
  const isDone = async () => !(await spot(outcome.replace('!', ''))) === outcome.startsWith('!');
  const attempt = async () => {
    if (await isDone()) return true;
    const at = await spot(place);
    if (at) await page.mouse.click(...at);
    return isDone();
  };
  await expect.poll(attempt, { interval: 700, timeout: 60_000, message: `${place} leads to ${outcome}` }).toBe(true);
}

test('a player uses the windows of the hall', { timeout: 300_000 }, async () => {
  await tap('uiLoginMain/Toggle_gou', 'uiLoginMain/Toggle_gou/on');
  await tap('uiLoginMain/btn_start', '!uiLoginMain');

  await tap('UiHallMain/btn_setting', 'UiHallSetting/toggles/chupaifangda/off');
  await tap('UiHallSetting/toggles/chupaifangda', 'UiHallSetting/toggles/chupaifangda/on');
  await page.reload();
  await tap('UiHallMain/btn_setting', 'UiHallSetting/toggles/chupaifangda/on');

  await tap('UiHallSetting/togGroup/2', 'UiHallSetting/btns2/yszc');
  await tap('UiHallSetting/btns2/yszc', 'UiActRule/label_content/label_item');
  await tap('UiActRule/btnClose', '!UiActRule');
  await tap('UiHallSetting/btnClose', '!UiHallSetting');

  await tap('UiHallMain/btn_mail', 'UiHallMail/btn_get');
  await tap('UiHallMail/btn_get', 'UiPropRewards/cancelBtn');
  await tap('UiPropRewards/cancelBtn', '!UiPropRewards');
  await tap('UiHallMail/btnClose', '!UiHallMail');

  await tap('UiHallMain/btn_freecoin', 'uiActBtnCollectNew/UiHallTask');
  await tap('uiActBtnCollectNew/UiHallTask', 'UiHallTask/getBtn');
  await tap('UiHallTask/getBtn', 'UiPropRewards/cancelBtn');

  expect(bench.hall.players.inRoom(0)[0]!.user.gold_bean).toBe(100_000 + 20_000 + 1_000);
  expect(problems).toEqual([]);
});
