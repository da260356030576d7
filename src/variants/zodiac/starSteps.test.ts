import { beforeEach, expect, test } from 'vitest';
import { globalData } from '../../core/state/GlobalData.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import type { mjClientBase } from '../../table/client/mjClientBase.ts';
import '../../ui/common/forms.ts';
import { createUiServices } from '../../ui/uiServices.ts';
import './forms.ts';
import { animals } from './messages.ts';
import { starSteps } from './starSteps.ts';
import { animalData } from './zodiacData.ts';

let time: VirtualClock;

beforeEach(() => {
  time = setClock(new VirtualClock());
  Object.assign(hub, createUiServices());

  const stop = app.run();
  return () => {
    stop();
    app.scene.canvas.removeChildren();
  };
});

test.each([
  [57, true],
  // The server's number for a star that isn't on the chart.
  [1, false],
])('when the player lights star %i, the chart opens for a moment: %s', async (star, opens) => {
  const data = new animalData();
  Object.assign(globalData, { gameID: 4146, gameData: data, mySite: 0 });
  const isChartVisible = () => hub.uiManager.getUIVisible('uigame12xzStarSign');

  const shown = starSteps[animals.STARS]!.play!({ data } as unknown as mjClientBase, {
    site: 0,
    type: 1,
    xzpArr: [{ XingVal: star }],
    changeTuArr: [],
    all_xingtu: [],
  });
  await time.pass(1000);
  expect(isChartVisible()).toBe(opens);

  await time.pass(10_000);
  await shown;
  expect(isChartVisible()).toBe(false);
});
