/*
 * Checks the countdown on the hall's button with a virtual clock and a stubbed service, whose
 * closing times are fixed before the component is added.
 */
import { expect, test } from 'vitest';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { hub } from '../../../hub.ts';
import { group } from '../../../ui/kit/elements/basic.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { btn_shenshou } from './hallButton.ts';

test('the hall’s button for the divine-beast rooms counts down to the closing of the room that closes first, then of the next one', async () => {
  const time = setClock(new VirtualClock());
  const now = serverTime.now() / 1000;
  const room = (active: number, left: number) => ({ active, expire_at: now + left });
  // Room 3 would close first but isn't active, so it must be ignored. That leaves room 2 with 30
  // seconds and then room 1 with 90.
  const data = { 1: room(1, 90), 2: room(1, 30), 3: room(0, 10) };
  Object.assign(hub, { shenshouService: { getShenshouRoomList: async () => ({ data }) } });

  const stop = app.run();
  const node = buildNode(group({}, {}), 'btn_shenshou', app.scene.canvas);
  node.addComponent(btn_shenshou);

  const shownTime = () => (node.child('time')!.active ? node.child('time')!.component(Label)!.text : null);
  // The component requests nothing when it loads, so an arrival event has to be sent to start the
  // countdown.
  await time.pass(100);
  eventMananger.sendEvent(EventName.on_gold_to_hall);
  // After 10 seconds room 2 has 20 left, after 40 room 1 has 50 left, and after 100 both are
  // closed.
  await time.pass(10_000);
  expect(shownTime()).toBe('00:00:20');
  await time.pass(30_000);
  expect(shownTime()).toBe('00:00:50');
  await time.pass(60_000);
  expect(shownTime()).toBe(null);
  stop();
  app.scene.canvas.removeChildren();
});
