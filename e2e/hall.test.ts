import { expect, test } from 'vitest';
import { startWeight } from '../tools/weight.ts';
import { fingerOn } from './fingerOn.ts';
import { testBench } from './testBench.ts';

const { problems, openPage } = testBench();

test('a new player comes from the page to the hall, and back into it by himself', async () => {
  const page = await openPage();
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
