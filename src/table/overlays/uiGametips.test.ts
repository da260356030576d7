/*
 * Opens two table notices on a virtual clock and samples three times which of them can be seen, to
 * check that the tip waits for the other notice's `secondsLeft` before it appears.
 */
import { expect, test } from 'vitest';
import { D } from '../../core/config/D.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { createUiServices } from '../../ui/uiServices.ts';
import '../../ui/common/forms.ts';
import '../forms.ts';

test('a tip for the banker is shown only after the notice about the cost of the hand has closed', async () => {
  const time = setClock(new VirtualClock());
  Object.assign(hub, createUiServices());

  const stop = app.run();
  setSession({ goldSiteID: 1 });
  D.roomRule = { 1: { ceilingcoins: 50_000 } } as never;

  const loadedForms = [
    hub.uiManager.getUiFrmPromise('uigameConsumeTip'),
    hub.uiManager.getUiFrmPromise('uiGametips'),
  ] as const;
  await time.pass(1000);

  const [cost, tip] = [(await loadedForms[0])!, (await loadedForms[1])!];
  cost.show();
  await time.pass(500);
  tip.show('您是庄家，请出牌!');

  // A waiting tip is already active but has opacity 0, so `active` alone would count it as visible
  // in the first sample.
  const getVisible = () => [cost, tip].map(({ node, root }) => node.active && root.opacity > 0);
  const results = [getVisible()];
  // The samples fall 0.5, 2 and 3.5 seconds after the first notice opens. Once its wait is over,
  // the tip stays for 1.2 seconds and fades for 0.4.
  for (const _ of [1, 2]) {
    await time.pass(1500);
    results.push(getVisible());
  }

  expect(results).toEqual([
    [true, false],
    [false, true],
    [false, false],
  ]);
  stop();
});
