import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Bench } from '../tools/browser.ts';
import { startWeight } from '../tools/weight.ts';

let bench: Bench;
const problems: string[] = [];

beforeAll(async () => {
  bench = await Bench.open();
});
afterAll(() => bench.close());

/** Waits until a form is shown, and gives the middle of one of its nodes on the screen. */
async function spot(page: Page, form: string, field: string): Promise<[number, number]> {
  await page.waitForFunction((name) => (globalThis as any).hub?.uiManager?.getUIVisible(name), form);
  // Then its parts have taken their places.
  await page.evaluate(() => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done))));
  return page.evaluate(
    ([name, key]) => {
      const { hub, app } = globalThis as any;
      const part = hub.uiManager.get_loaded_ui(name!)[key!];
      const { x, y } = (part.node ?? part).worldPosition;
      return [app.screen.width / 2 + x * app.scale, app.screen.height / 2 - y * app.scale] as [number, number];
    },
    [form, field],
  );
}

test('a new player comes from the page to the hall, and back into it by himself', async () => {
  const page = await bench.page(undefined, '', (text) => problems.push(text));
  // With fonts and pictures 450 KB: whoever comes on a slow line waits for all of it.
  expect((await startWeight(page)).code).toBeLessThan(280);
  const [x, y] = await spot(page, 'uiLoginMain', 'btn_start');
  await page.mouse.click(x, y);
  await page.waitForFunction(() => (globalThis as any).hub?.uiManager?.getUIVisible('UiToast'));
  await page.mouse.click(...(await spot(page, 'uiLoginMain', 'Toggle_gou')));
  await page.waitForTimeout(600);
  await page.mouse.click(x, y);
  await spot(page, 'UiHallMain', 'btn_fast');
  await page.waitForFunction(() => !(globalThis as any).hub?.uiManager?.getUIVisible('uiLoginMain'));
  await page.waitForTimeout(1500);
  await page.screenshot({ path: process.env.PICTURE });

  await page.reload();
  await spot(page, 'UiHallMain', 'btn_fast');
  expect(problems).toEqual([]);
});
