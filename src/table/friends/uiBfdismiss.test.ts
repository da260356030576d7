import { expect, test } from 'vitest';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import '../../ui/common/forms.ts';
import { createUiServices } from '../../ui/uiServices.ts';
import '../forms.ts';

test.each([
  ['its end is reported', () => eventMananger.sendEvent(EventName.on_deal_hallmsg, 16016, { state: 1 })],
  ['its end may have been lost with the connection', () => eventMananger.sendEvent(EventName.on_sys_login)],
])('a vote no longer asks the player when %s, even if they had closed it', async (_, end) => {
  Object.assign(hub, createUiServices(), {
    userManager: { getUserBaseInfo: async () => ({ name: '', head: '' }), getLocalUserData: () => ({}) },
  });
  globalData.myUid = 7;
  const time = setClock(new VirtualClock());
  const stop = app.run();
  const form = (await hub.uiManager.getUiFrmPromise('uiBfdismiss'))!;
  const vote = { time: 60, apply_uid: 8, room_user: [7, 8].map((uid) => ({ uid, state: uid - 7 })) };
  const seen = () => [form.node.active, form.awaitsPlayer];
  form.reflushUI(vote);
  await time.pass(1000);
  expect(seen()).toEqual([true, true]);
  end();
  await time.pass(1000);
  expect(seen()).toEqual([false, false]);
  form.reflushUI(vote);
  form.hide();
  await time.pass(1000);
  expect(seen()).toEqual([false, true]);
  end();
  expect(seen()).toEqual([false, false]);
  stop();
});
