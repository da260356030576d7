/*
 * Runs the hall's background against a replaced asset loader and scene table, and checks which
 * picture appears and which scene ends up in the settings. Adding the component to a node starts
 * the asynchronous `changeBg`, so each test flushes promises before it looks at the result.
 */
import { expect, test, vi } from 'vitest';
import { itemDress } from '../../../localhall/tables/itemDress.ts';
import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { settingHelper } from '../../core/records/SettingHelper.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { setSession } from '../../demo/setSession.ts';
import { findPicture } from '../../engine/assets/pictures.ts';
import { flushPromises } from '../../engine/clock.ts';
import { Node } from '../../engine/Node.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import '../main/forms.ts';
import { DEFAULT_SCENE, HallBgComp } from './HallBgComp.ts';

// The hours lie on both sides of each switch: 5 is still night and 6 is day, 17 is still day and
// 18 is night.
test.each([
  [5, '/art/hall-night.webp'],
  [6, '/art/hall-day.webp'],
  [17, '/art/hall-day.webp'],
  [18, '/art/hall-night.webp'],
])('at %i o’clock the hall shows the background %s', async (hour, file) => {
  vi.spyOn(globalData, 'getNowTimeHours').mockReturnValue(hour);
  D.itemDress = { [DEFAULT_SCENE]: itemDress.rows.find(({ id }) => id === DEFAULT_SCENE)! };
  // With no loaded window, `changeBg` skips `set_role_active`, so the hall itself isn't needed
  // here.
  Object.assign(hub, {
    assetHelper: { load_res: async (address: string) => findPicture(address) },
    uiManager: { get_loaded_ui: () => null },
  });

  const node = new Node('', { root: true });
  node.addComponent(HallBgComp);
  await flushPromises();
  expect(node.component(Sprite)?.picture?.source).toBe(file);
  node.destroy();
  vi.restoreAllMocks();
});

test('when another player logs in on the same device, the hall’s background changes to the one that this player has chosen', async () => {
  settingHelper.eff_hall = 800_001;
  // The whole table is needed, because a chosen scene without a row would be replaced by the
  // default one at once, and the test would pass without a login.
  D.itemDress = Object.fromEntries(itemDress.rows.map((row) => [row.id, row]));
  Object.assign(hub, {
    assetHelper: { load_res: async (address: string) => findPicture(address) },
    uiManager: { get_loaded_ui: () => null },
    userManager: { getMyHallUserInfo: async () => ({ eff_hall: DEFAULT_SCENE }) },
  });

  const node = new Node('', { root: true });
  node.addComponent(HallBgComp);
  await flushPromises();
  expect(settingHelper.eff_hall).toBe(800_001);
  // This has to come before the event, since `applySavedScene` returns early while `loginState` is
  // false.
  setSession({ loginState: true });
  eventMananger.sendEvent(EventName.on_sys_login);
  await flushPromises();
  expect(settingHelper.eff_hall).toBe(DEFAULT_SCENE);
  setSession({ loginState: false });
  node.destroy();
});
