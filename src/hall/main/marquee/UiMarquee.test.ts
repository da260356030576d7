/*
 * Sends announcements through a fake server to the queue and the real news bar, and checks which
 * text is visible over time. A virtual clock moves the text only when a test lets time pass, so
 * the tests can stop just before or after an announcement leaves the bar.
 */
import { beforeEach, expect, test } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { D } from '../../../core/config/D.ts';
import { EventHelper } from '../../../core/events/EventHelper.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { setSession } from '../../../demo/setSession.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import '../../../ui/common/forms.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import '../forms.ts';
import { MarqueeManager } from './MarqueeManager.ts';
import type { UiMarquee } from './UiMarquee.ts';

let time: VirtualClock;
let hall: FakeHall;
let bar: UiMarquee;
let inHall: boolean;

beforeEach(async () => {
  time = setClock(new VirtualClock());
  hall = new FakeHall();
  inHall = true;
  setSession({ isFirstGuide: false });

  const marqueeManager = new MarqueeManager();
  Object.assign(hub, createUiServices(), { marqueeManager, scenceManager: { isInHall: () => inHall } });
  // The second text is ten times as long, so its way through the bar takes noticeably longer.
  D.marquee = { 1: { id: 1, text1: '一' }, 2: { id: 2, text1: '二二二二二二二二二二' } };

  const stop = app.run();
  const stopListening = EventHelper.listen(marqueeManager);
  // Loads the bar in advance, since the tests look at it directly after a push.
  bar = (await hub.uiManager.getUiFrmPromise('UiMarquee'))!;

  return () => {
    stopListening();
    stop();
    app.scene.canvas.removeChildren();
  };
});

/**
 * Kind 5 has no values, so the templates are shown unchanged.
 */
const push = (id: number, mtype = 5) => hall.push(Hall.announcementReceived, { id, mtype, attr: [] });
const shownText = () => bar.node.active && bar.richText.text;
/** How long an announcement takes to cross the news bar, in seconds. */
const travelTime = () => (transformOf(bar.richText.node).width + transformOf(bar.bg).width) / 200;

test('announcements run through the news bar one after another, and stopping the bar discards them all', async () => {
  push(1);
  push(2);
  push(1);

  const short = travelTime();
  await time.pass(short * 1000 - 200);
  expect(shownText()).toBe('一');
  // Goes from 200 ms before the end of the first announcement to 200 ms after it.
  await time.pass(400);
  expect(shownText()).toBe(D.marquee[2]!.text1);
  expect(travelTime()).toBeGreaterThan(short + 0.5);
  bar.stop();
  await time.pass(20_000);
  expect(shownText()).toBe(false);
  push(1);
  expect([shownText(), bar.richText.node.x]).toEqual(['一', transformOf(bar.bg).width / 2]);
});

test('an announcement keeps running behind a window that covers the hall, even if another one arrives', async () => {
  push(1);
  await time.pass(travelTime() * 1000 - 300);
  bar.setCovered(true);
  push(2);
  await time.pass(400);
  // The first announcement left the queue 100 ms ago. Had the push restarted it, it would still be
  // here.
  expect(hub.marqueeManager.marqueeArray.map(({ id }) => id)).toEqual([2]);
});

test('the news bar stays hidden if it was stopped behind a window, and shows the next announcement', async () => {
  push(1);
  bar.setCovered(true);
  // Uncovering the bar must not bring back what was stopped meanwhile.
  bar.stop();
  bar.setCovered(false);
  expect(shownText()).toBe(false);
  push(2);
  expect(shownText()).toBe(D.marquee[2]!.text1);
});

test('announcements at a table, during the first guide or of an unknown kind are never shown', () => {
  // The known kinds run from 5 to 15.
  push(1, 3);
  push(1, 16);
  setSession({ isFirstGuide: true });
  push(1);
  setSession({ isFirstGuide: false });
  inHall = false;
  push(1);
  inHall = true;
  // Nothing prevents the bar from showing now, so an announcement that had been queued rather than
  // dropped would appear.
  hub.marqueeManager.showNextMarquee();
  expect(shownText()).toBe(false);
});
