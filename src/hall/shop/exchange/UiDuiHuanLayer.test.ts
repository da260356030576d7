/*
 * Runs the whole client to check which page of prizes is selected after opening, refreshing,
 * closing and destroying the window. `show` goes back to page 1, while `renew` keeps the page.
 */
import { expect, test } from 'vitest';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { hub } from '../../../hub.ts';

test('the selected page of prizes stays selected while they load, until the window is opened again', async () => {
  const client = new WholeClient();
  await client.start();
  const form = (await hub.uiManager.getUiFrmPromise('UiDuiHuanLayer'))!;
  const pageAfter = async (action: () => void) => {
    action();
    await client.time.pass(1000);
    return hub.duihuanManager.pageIndex;
  };

  expect(await pageAfter(() => form.show())).toBe(1);
  // Page 3 is chosen after the request has started but before time passes, so the answer arrives
  // with a different page selected than at the start.
  const selectWhileLoading = () => {
    form.renew();
    form.tabMenu.choose(3);
  };
  expect(await pageAfter(selectWhileLoading)).toBe(3);
  expect(await pageAfter(() => form.renew())).toBe(3);

  form.hide();
  expect(await pageAfter(() => form.show())).toBe(1);

  // A visit to a table destroys the window, so the next opening creates another one without any tabs.
  expect(await pageAfter(() => form.tabMenu.choose(3))).toBe(3);
  form.node.destroy();
  const newForm = (await hub.uiManager.getUiFrmPromise('UiDuiHuanLayer'))!;
  expect(await pageAfter(() => newForm.show())).toBe(1);
  await client.stop();
});
