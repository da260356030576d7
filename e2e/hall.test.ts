import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { Bench } from '../tools/browser.ts';
import { startWeight } from '../tools/weight.ts';
import { complaints, fingerOn } from './fingerOn.ts';
import { tellFailure } from './tellFailure.ts';

let bench: Bench;
const { problems, hear } = complaints();

beforeAll(async () => {
  bench = await Bench.open();
});
afterEach((context) => tellFailure(context, bench, problems));
afterAll(() => bench.close());

test('a new player comes from the page to the hall, and back into it by himself', async () => {
  const page = await bench.page(undefined, '', hear);
  const { spot, tap } = fingerOn(page);
  // With fonts and pictures 450 KB: whoever comes on a slow line waits for all of it.
  expect((await startWeight(page)).code).toBeLessThan(280);
  await tap('uiLoginMain/btn_start', 'UiToast');
  await tap('uiLoginMain/Toggle_gou', 'uiLoginMain/Toggle_gou/on');
  await tap('uiLoginMain/btn_start', '!uiLoginMain');

  await page.reload();
  await expect.poll(() => spot('UiHallMain/btn_fast')).toBeTruthy();
  expect(problems).toEqual([]);
});
