/*
 * Opens the address form with a saved address and checks two moments: right after `show`, when the
 * name must already be there, and after the areas have loaded, when only the area may be filled in
 * again.
 */
import { expect, test } from 'vitest';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import '../../../ui/common/forms.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import { DuihuanManager } from './DuihuanManager.ts';
import './forms.ts';
import { MapManager } from './MapManager.ts';

test('the saved address is shown at once, and what the player changes while the areas load stays', async () => {
  setClock(new VirtualClock());
  const stop = app.run();
  const mapManager = new MapManager();
  const duihuanManager = new DuihuanManager();
  Object.assign(hub, createUiServices(), { mapManager, duihuanManager });
  const location = '510000,510100,510104';
  duihuanManager.default_addr = { name: '李小红', phone: 13812345678, location, address: '春熙路1号' };

  const form = (await hub.uiManager.getUiFrmPromise('UiDuiHuanAddress'))!;
  form.show();
  expect(form.nameEditbox.text).toBe('李小红');

  // The name is typed before the areas are awaited, so filling in the whole address again after
  // `init` would overwrite it.
  form.nameEditbox.write('王小明');
  await mapManager.init();
  expect([form.nameEditbox.text, form.areas.location]).toEqual(['王小明', location]);
  stop();
  app.scene.canvas.removeChildren();
});
