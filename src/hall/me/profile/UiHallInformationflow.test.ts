/*
 * Tests how the window with the player's records splits them into pages and what it shows if they
 * can't be loaded. A fake server answers the requests, and a virtual clock lets the tests skip the
 * waiting times. Each test opens the real window and reads its list, page number and notes.
 */
import { beforeEach, expect, test } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import '../../../ui/common/forms.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import { RecordType, SettingService } from '../settings/SettingService.ts';
import './forms.ts';

let time: VirtualClock;

beforeEach(() => {
  time = setClock(new VirtualClock());
  const stop = app.run();
  return () => {
    stop();
    app.scene.canvas.removeChildren();
  };
});

const tap = (node: Node) => node.component(UIEventListener)!.click();

test.each([
  [120, [50, 50, 20]],
  [100, [50, 50]],
  [51, [50, 1]],
  [50, [50]],
])('the window with the player’s records shows %i records in pages of 50', async (count, pages) => {
  const records = Array.from({ length: count }, (_, at) => [count - at, count - at, 0]);
  new FakeHall({
    // Returns records strictly older than `end_time`, newest first, so the record that a request
    // starts from isn't sent twice.
    getPrivacyRecords: ({ end_time, count: limit }) => ({
      keys: ['useTime', 'eventType', 'num'],
      values: records.filter(([second]) => second! < end_time).slice(0, limit),
    }),
  });
  Object.assign(hub, createUiServices(), { settingService: new SettingService() });

  const form = (await hub.uiManager.getUiFrmPromise('UiHallInformationflow'))!;
  form.show({ type: RecordType.DIAMONDS, title: '' });
  await time.pass(500);

  const pageSizes: number[] = [];
  // Taps once more than there are pages, and a tap on the last page must not lead any further.
  // With 120 records, 51 are loaded at first, then 101, then 120, and the fourth round adds
  // nothing because page 2 is still shown.
  for (let page = 0; page < 4; page++) {
    if (form.page === page) pageSizes.push(form.records.getAdapter()!.getCount());
    tap(form.right);
    await time.pass(1000);
  }

  expect(pageSizes).toEqual(pages);
});

test.each([
  ['all records', { ret: 0 }],
  [
    'all but the newest record',
    ({ count }: { count: number }) => (count === 1 ? { keys: ['useTime'], values: [[1]] } : { ret: 0 }),
  ],
])('shows an error instead of the player’s records if the request for %s is refused', async (_records, reply) => {
  new FakeHall({ getPrivacyRecords: reply });
  Object.assign(hub, createUiServices(), { settingService: new SettingService() });
  const form = (await hub.uiManager.getUiFrmPromise('UiHallInformationflow'))!;
  form.show({ type: RecordType.DIAMONDS, title: '' });
  await time.pass(500);
  // In the second case the newest record does arrive, but it must not be shown as if it were the
  // only one.
  expect([form.note.node.child('empty')!.active, form.note.node.child('lost')!.active]).toEqual([false, true]);
});
