/*
 * Uses a virtual clock to let the bag arrive after the item list, and reads the item's state from
 * its price label.
 */
import { expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { addThrowableItems } from './thingCell.ts';

test('an item that the player can throw isn’t locked if their bag loads late', async () => {
  const time = setClock(new VirtualClock());
  new FakeHall();
  const [goods_id, dress_id, key] = [177, 1, 5];
  // Type 2 requires the player to own the item whose id is in attack_data, here 5.
  D.attackConfig = { [dress_id]: { dress_id, attack_type: 2, attack_data: key } };
  D.shopGoods = {};
  D.itemDress = {};

  let ownedCount = 0;
  Object.assign(hub, {
    userManager: { getLocalUserData: () => ({}) },
    userService: { getUserExpression: async () => ({ data: [{ goods_id, dress_id, real_price: 0 }] }) },
    userBagManager: {
      getValidItemCountById: () => ownedCount,
      getUserBag: async () => {
        await sleep(1000);
        ownedCount = 1;
      },
    },
    util_ui: { setStatic: async () => {} },
  });

  const row = new Node('row');
  // Not awaited, since it can finish only once the clock below has passed the bag's 1000 ms.
  void addThrowableItems(row, { uid: 2, noMoneyText: '', onThrown: () => {} }, () => true);
  await time.pass(2000);
  // A price of 0 gives this text, but a lock would replace it with 专属表情.
  expect(row.componentsBelow(Label).map(({ text }) => text)).toContain('免费');
});
