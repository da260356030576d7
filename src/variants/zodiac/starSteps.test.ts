/*
 * Plays star messages against the UI services on a virtual clock, and checks when the chart opens
 * and what it shows. A test lights a star, moves the clock forward and then looks at the chart.
 */
import { beforeEach, expect, test } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import '../../ui/common/forms.ts';
import { createUiServices } from '../../ui/uiServices.ts';
import './forms.ts';
import { animals } from './messages.ts';
import { starArrivalHandlers, starSteps } from './starSteps.ts';
import { animalData } from './zodiacData.ts';

let time: VirtualClock;

beforeEach(() => {
  time = setClock(new VirtualClock());
  Object.assign(hub, createUiServices());

  const stop = app.run();
  // Vitest calls the returned function after each test, so no form or running app is left for the
  // next one.
  return () => {
    stop();
    app.scene.canvas.removeChildren();
  };
});

/** Creates the data of a hand in which the player lights a star, and shows the star. */
function lightStar(star: number): { client: mjClientBase; shown: unknown } {
  const data = new animalData();
  setSession({ gameID: 4146, gameData: data, mySite: 0 });
  const client = { data } as unknown as mjClientBase;
  // Seat 0 is the user's own, type 1 marks new stars, and the fresh data holds no earlier ones, so
  // only the star's number decides whether the chart opens.
  const message = { site: 0, type: 1, xzpArr: [{ XingVal: star }], changeTuArr: [], all_xingtu: [] };
  return { client, shown: starSteps[animals.STARS]!.play!(client, message) };
}

test.each([
  [57, true],
  // The server's number for a star that isn't on the chart.
  [1, false],
])('when the player lights star %i, the chart opens for a moment: %s', async (star, opens) => {
  const isChartVisible = () => hub.uiManager.getUIVisible('uigame12xzStarSign');
  const { shown } = lightStar(star);
  await time.pass(1000);
  expect(isChartVisible()).toBe(opens);

  // The effect is cut off after 5 seconds, so this outlasts it. The clock must move before `shown`
  // is awaited.
  await time.pass(10_000);
  await shown;
  expect(isChartVisible()).toBe(false);
});

test('the chart shows the new multiplier, even if the server only sends it after the new star', async () => {
  const { client } = lightStar(57);
  await time.pass(500);
  // After half a second the chart is still open, so the handler has to update it in place.
  starArrivalHandlers[animals.STAR_MULTIPLIERS]!(client, { xzArr: [{ site: 0, beishu: 2 }] });

  const totals = hub.uiManager.get_loaded_ui('uigame12xzStarSign')!.sums.children;
  expect(totals.at(-1)!.component(Label)!.text).toBe('×2');
});
