/*
 * Opens the window for returning players twice, while the activities listed for its scene shrink
 * from 1 and 2 to just 2, and expects one visible page each time. A fake hall answers each request
 * for details, and a hand-made hub supplies the list through a cached map and an event.
 */
import { expect, test } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { ActiveType } from '../../../core/constants/ActiveType.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import { activityService } from '../../../services/activity/activityService.ts';
import '../../../ui/common/forms.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import '../bars/forms.ts';
import '../taskPages/forms.ts';
import './forms.ts';

const SCENE = 201;

test('if the activity that was shown last has ended, the window for returning players opens with another one', async () => {
  const time = setClock(new VirtualClock());
  const act_type = ActiveType.ActTypeTask;
  new FakeHall({
    getActivityDetail: ({ act_id }) => ({ ret: 1, act_id, act_type, act_data: JSON.stringify({ page_type: 4 }) }),
  });

  let listedIds = [1, 2];
  const cacheSceneActMap = new Map<number, object[]>();
  // Reads `listedIds` at each call, so a list changed between two openings takes effect at the
  // next check.
  const checkStaticActive = () => {
    const button = { act_type, type: act_type, scene_id: SCENE, canshow: true, canGet: true, doNext: false };
    const entries = listedIds.map((act_id) => ({ ...button, act_id }));
    // The cache is filled before the event goes out, so that listeners which look there find the
    // new entries.
    cacheSceneActMap.set(SCENE, entries);
    const dataMap = new Map(entries.map((entry) => [entry.act_id, entry]));
    eventMananger.sendEvent(EventName.on_actbtn_visible_change, { dataMap, scene_id: SCENE, sortArr: [] });
  };

  const ignore = () => {};
  Object.assign(hub, createUiServices(), {
    activityService,
    activityManager: {
      cacheSceneActMap,
      checkStaticActive,
      clearTaskShowList: ignore,
      trackHiding: () => () => false,
    },
    redPointHelper: { actCount: () => 0, setActRedPointNode: ignore, setActValChange: ignore, setActCount: ignore },
    storyGuideHelper: { isGuideIng: false },
  });

  const stop = app.run();
  const form = (await hub.uiManager.getUiFrmPromise('uiActRegressionUser'))!;
  const open = async () => {
    const detail_data = { ret: 1, act_id: 9, act_type: 0, act_data: JSON.stringify({ scene_id: SCENE }) };
    form.show({ act_id: 9, detail_data });
    // Moves the virtual clock on, so that the replies and timers of the opening are done before
    // the pages are counted.
    await time.pass(2000);
  };
  // Counts only active pages, so a page that is kept but hidden doesn't matter.
  const visiblePages = () => form.act_content.children.filter(({ active }) => active).length;

  await open();
  expect(visiblePages()).toBe(1);
  form.hide();
  // Activity 1 has ended while the window was closed, so the second opening can only show activity
  // 2.
  listedIds = [2];
  await open();
  expect(visiblePages()).toBe(1);
  stop();
  // The scene belongs to the shared `app`, so the window is removed from it at the end.
  app.scene.canvas.removeChildren();
});
