/*
 * Checks when the pack of an account level is offered, shown as claimed or left undecided. The
 * first test opens the window against a fake hall on a virtual clock and reopens it after changing
 * the shop's reply, while the second calls `nextPack` on two small tables.
 */
import { expect, test } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { D } from '../../../core/config/D.ts';
import { ShopCurrency, ShopType } from '../../../core/constants/shopGoods.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import { createPlayerServices } from '../../../services/player/player.ts';
import { createShopServices } from '../../../services/shop/shop.ts';
import '../../../ui/common/forms.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import './forms.ts';
import { nextPack } from './levels.ts';

test('the pack of an account level is only shown as claimed once the shop has confirmed it', async () => {
  const time = setClock(new VirtualClock());
  const stop = app.run();
  // No reply to `getShopGoods` is set yet, so the first opening has no shop entries to go by and
  // its caption stays empty.
  const hall = new FakeHall({ getClaimableLevels: { ret: 1, can_recv_lv: [] } });
  Object.assign(hub, createUiServices(), createPlayerServices(), createShopServices());

  const row = { goods_name: '1级礼包', goods_reward: 2, goods_nums: 1, shop_id: ShopType.Item };
  // Level 2 is needed although it has no pack: `nextPack` skips the highest level, so with level 1
  // alone the pack would never be found.
  D.accountLevel = { 1: { level: 1, exp: 0, goods_id: 7 }, 2: { level: 2, exp: 100 } };
  D.shopGoods = { 7: { ...row, goods_id: 7, currency: ShopCurrency.diamond, goods_price: 60 } };
  D.itemList = {};

  const form = (await hub.uiManager.getUiFrmPromise('UiAccount'))!;
  const reopen = async () => {
    form.show();
    await time.pass(500);
    return form.buy.active ? 'for sale' : form.haveBuy.text;
  };

  const beforeReply = await reopen();
  const replyWith = (can_buy: number) => {
    hall.replies.getShopGoods = { ret: 1, goods_list: [{ goods_id: 7, can_buy }] };
    return reopen();
  };

  expect([beforeReply, await replyWith(1), await replyWith(0)]).toEqual(['', 'for sale', '已领取']);
  stop();
  app.scene.canvas.removeChildren();
});

test('the pack of the highest account level is never for sale', () => {
  D.accountLevel = { 1: { level: 1, exp: 0, goods_id: 7 }, 2: { level: 2, exp: 100, goods_id: 8 } };
  D.shopGoods = { 7: { goods_id: 7 }, 8: { goods_id: 8 } } as never;
  // Goods 8 exist, but level 2 is the last level here, so the search from 2 finds nothing.
  expect([nextPack(1), nextPack(2)]).toEqual([{ level: 1, goods: 7 }, null]);
});
