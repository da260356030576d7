/*
 * Runs a token shop on a virtual clock with stubbed services. The goods list takes 100 ms to
 * arrive, which leaves time to open or close the shop while a request is under way.
 */
import { expect, test } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { D } from '../../../core/config/D.ts';
import { sleep } from '../../../core/timers/sleep.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import { TokenShop, tokenShop } from './TokenShop.ts';

const TOKEN = 37;

test('updating the goods of a token shop keeps the scroll position, and doesn’t reopen the shop after it was closed', async () => {
  const time = setClock(new VirtualClock());
  new FakeHall();

  // Twenty goods in four columns make five rows, far taller than the list, so it can scroll to
  // 300. A `total_buy_count` of 0 means no limit, so the entries need no count of past purchases.
  const goods_list = Array.from({ length: 20 }, (_, at) => ({ goods_id: at + 1, total_buy_count: 0 }));
  D.shopGoods = Object.fromEntries(goods_list.map(({ goods_id }) => [goods_id, { goods_id, goods_price: 1 }])) as never;
  D.itemList = {};
  hub.userBagManager = { getValidItemCountById: () => 5, getUserBag: async () => null } as never;
  hub.shopService = { getShopList: () => sleep(100).then(() => ({ goods_list })) } as never;

  const stop = app.run();
  const layout = tokenShop('', 'art://item-festival');
  const node = buildNode(layout, 'shop', app.scene.canvas);
  const shop = new TokenShop(node, 31, TOKEN);
  const { shop_content, shop_hide } = fieldsOf(node, layout);

  void shop.open();
  await time.pass(200);
  shop_content.scrollView!.scrollTo({ x: 0, y: 300 });
  void shop.open();
  await time.pass(200);
  expect([node.active, shop_content.scrollView!.offset.y]).toEqual([true, 300]);
  // The shop is closed while this request is still running. Its reply comes 100 ms later, within
  // the time that passes below, and must not show the panel again.
  void shop.open();
  shop_hide.component(UIEventListener)!.onClick!({} as never);
  await time.pass(200);
  expect(node.active).toBe(false);
  stop();
});
