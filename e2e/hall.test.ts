import { expect, test } from 'vitest';
import { startWeight } from '../tools/weight.ts';
import { fingerOn } from './fingerOn.ts';
import { useTestBrowser } from './useTestBrowser.ts';

const { problems, openPage } = useTestBrowser();

test('a new player signs in to the hall and returns to it automatically after a reload', async () => {
  const page = await openPage();
  const { spot, tap } = fingerOn(page);

  // Limit for the code, in KB. Together with fonts and images the page loads about 450 KB at the start, and players on
  // a slow connection have to wait for all of it.
  expect((await startWeight(page)).code).toBeLessThan(280);
  await tap('uiLoginMain/btn_start', 'UiToast');
  await tap('uiLoginMain/Toggle_gou', 'uiLoginMain/Toggle_gou/on');
  await tap('uiLoginMain/btn_start', '!uiLoginMain');

  await page.reload();
  await expect.poll(() => spot('UiHallMain/btn_fast')).toBeTruthy();
  expect(problems).toEqual([]);
});
