import { expect, test } from 'vitest';
import { D } from '../../core/config/D.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { rewardCell } from '../../ui/kit/elements/rewards.ts';
import { make } from '../../ui/kit/layout.ts';
import { showReward } from './rewardCells.ts';

test('a cell used again shows no other item while its picture loads', () => {
  const item = (itemId: number) => ({ itemId, itemType: 1, itemName: '', itemIcon: `art://${itemId}` });
  D.itemList = { 7: item(7), 8: item(8) };
  hub.util_ui = { setStatic: async () => {} } as never;
  const cell = make(rewardCell({ side: 80 }));
  const icon = cell.child('icon')!.component(Sprite)!;
  const loaded = { width: 1, height: 1 } as never;
  showReward(cell, { prop_id: 7, prop_num: 1 });
  icon.picture = loaded;
  showReward(cell, { prop_id: 7, prop_num: 2 });
  expect(icon.picture).toBe(loaded);
  showReward(cell, { prop_id: 8, prop_num: 2 });
  expect(icon.picture).toBeNull();
});
