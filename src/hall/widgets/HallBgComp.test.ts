import { expect, test, vi } from 'vitest';
import { itemDress } from '../../../localhall/tables/itemDress.ts';
import { D } from '../../core/config/D.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { findPicture } from '../../engine/assets/pictures.ts';
import { settle } from '../../engine/clock.ts';
import { Node } from '../../engine/Node.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import '../main/forms.ts';
import { DEFAULT_SCENE, HallBgComp } from './HallBgComp.ts';

test.each([
  [5, '/art/hall-night.webp'],
  [6, '/art/hall-day.webp'],
  [17, '/art/hall-day.webp'],
  [18, '/art/hall-night.webp'],
])('at %i o’clock the hall shows %s', async (hour, file) => {
  vi.spyOn(globalData, 'getNowTimeHours').mockReturnValue(hour);
  D.itemDress = { [DEFAULT_SCENE]: itemDress.rows.find(({ id }) => id === DEFAULT_SCENE)! };
  Object.assign(hub, {
    assetHelper: { load_res: async (address: string) => findPicture(address) },
    uiManager: { get_loaded_ui: () => null },
  });
  const node = new Node('', { root: true });
  node.addComponent(HallBgComp);
  await settle();
  expect(node.component(Sprite)?.picture?.source).toBe(file);
  node.destroy();
  vi.restoreAllMocks();
});
