/*
 * Builds real reward cells, passes items to `showReward`, and reads back what their child nodes
 * show. Each test first fills `D.itemList` and the `hub` entries that its items need, because
 * `showReward` looks both up at the moment of the call. Pictures arrive through promises, so a
 * test that checks a loaded picture flushes them first, and a test of the loading state reads the
 * sprite without waiting.
 */
import { expect, test } from 'vitest';
import { D } from '../../core/config/D.ts';
import { flushPromises } from '../../engine/clock.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { DovImageCache } from '../../ui/assets/DovImageCache.ts';
import { rewardCell } from '../../ui/kit/elements/rewards.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { Util_UI } from '../../ui/util/Util_UI.ts';
import { showReward } from './rewardCells.ts';

test('a reused cell doesn’t show the previous item while its picture loads', async () => {
  const item = (itemId: number) => ({ itemId, itemType: 1, itemName: '', itemIcon: `art://${itemId}` });
  D.itemList = { 7: item(7), 8: item(8) };

  const load_res = async (address: string) => ({ address });
  Object.assign(hub, { util_ui: new Util_UI(), dovImageCache: new DovImageCache(), remoteAssetsHelper: { load_res } });

  const cell = buildNode(rewardCell({ side: 80 }));
  const icon = cell.child('icon')!.component(Sprite)!;

  showReward(cell, { prop_id: 7, prop_num: 1 });
  await flushPromises();
  showReward(cell, { prop_id: 7, prop_num: 2 });
  // Only the amount has changed, so the picture must still be there right after the call, with no
  // flush in between.
  expect(icon.picture!.address).toBe('art://7');
  showReward(cell, { prop_id: 8, prop_num: 2 });
  // The picture of item 8 is still on its way here. Showing nothing is right, because the picture
  // of item 7 would appear with the amount of item 8.
  expect(icon.picture).toBeNull();
});

test('a wide picture keeps its proportions', async () => {
  D.itemList = { 9: { itemId: 9, itemType: 1, itemName: '', itemIcon: 'art://wide' } };
  const load_res = async (address: string) => ({ address, width: 120, height: 60 });
  Object.assign(hub, { util_ui: new Util_UI(), dovImageCache: new DovImageCache(), remoteAssetsHelper: { load_res } });

  const cell = buildNode(rewardCell({ side: 100 }));
  showReward(cell, { prop_id: 9, prop_num: 1 });
  await flushPromises();
  const { width, height } = transformOf(cell.child('icon')!);
  // The source is 120 by 60, twice as wide as it is high. Scaled by 0.5 it becomes 60 by 30, while
  // a stretched picture would fill a square.
  expect([width, height]).toEqual([60, 30]);
});

test('a cell with a skin shows how long the skin lasts, and hides this when it is reused for another item', () => {
  const item = { itemName: '', itemIcon: '' };
  D.itemList = {
    7: { ...item, itemId: 7, itemType: 7, duringType: 2, duringTime: 3 },
    8: { ...item, itemId: 8, itemType: 1 },
  };
  hub.util_ui = new Util_UI();

  const cell = buildNode(rewardCell({ side: 80 }));
  showReward(cell, { prop_id: 7, prop_num: 1 });

  const term = cell.child('term')!;
  expect([term.active, term.find('days@Label')!.component(Label)!.text]).toEqual([true, '3\n天']);
  showReward(cell, { prop_id: 8, prop_num: 1 });
  // Item 8 has no `duringType` or `duringTime`, so the label that item 7 switched on must be
  // switched off again.
  expect(term.active).toBe(false);
});
