/*
 * Checks what `showPrice` puts on a button from `priceBtn`: the icon of the currency, and the
 * texts of the current and former price. The buttons are really built, while the loading of remote
 * pictures is mocked.
 */
import { expect, test, vi } from 'vitest';
import { D } from '../../core/config/D.ts';
import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import { flushPromises } from '../../engine/clock.ts';
import type { Picture } from '../../engine/Picture.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { hub } from '../../hub.ts';
import { DovImageCache } from '../../ui/assets/DovImageCache.ts';
import { RemoteAssetsHelper } from '../../ui/assets/RemoteAssetsHelper.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { Util_UI } from '../../ui/util/Util_UI.ts';
import { priceBtn, showPrice } from './priceBtn.ts';

test('the price of goods that cost an item shows the item’s icon from the resource server', async () => {
  const TICKET = 3050;
  const ticket: Picture = { address: 'ticket', width: 1, height: 1, source: 'ticket' };
  D.itemList = { [TICKET]: { itemId: TICKET, itemName: '兑换券', itemType: 1, itemIcon: 'item_res://ticket' } };
  hub.util_ui = new Util_UI();
  hub.dovImageCache = new DovImageCache();
  hub.remoteAssetsHelper = new RemoteAssetsHelper();
  // Only the address from the item's row yields a picture, so the check below fails if another one
  // is requested.
  vi.spyOn(hub.remoteAssetsHelper, 'load_res').mockImplementation(async (address) =>
    address === 'item_res://ticket' ? ticket : null,
  );

  const button = buildNode(priceBtn({ size: [200, 60] }), 'button');
  // The button's own plate is a `Sprite` too, so the icon is found by its node's name.
  const icon = button.componentsBelow(Sprite).find(({ node }) => node.name.startsWith('icon'))!;
  showPrice(button, { currency: TICKET, goods_price: 5 });
  // `showPrice` does not wait for the picture, so pending promises must run before the check.
  await flushPromises();
  expect([icon.node.active, icon.picture?.address]).toEqual([true, 'ticket']);

  // The same button is used again, so the icon left from the ticket has to disappear.
  showPrice(button, { currency: ShopCurrency.money, goods_price: 600 });
  await flushPromises();
  expect(icon.node.active).toBe(false);
});

test.each([
  ['coins', ShopCurrency.coin, ['12万', '15万']],
  ['diamonds', ShopCurrency.diamond, ['120000', '150000']],
])('the price in %s before a discount has the same unit as the current one', (_, currency, texts) => {
  const button = buildNode(priceBtn({ size: [200, 60] }), 'button');
  showPrice(button, { currency, goods_price: 120_000 }, { formerPrice: 150_000 });
  // The current price comes first because `priceRow` lists `words` ahead of `before`.
  expect(button.componentsBelow(Label).map(({ text }) => text)).toEqual(texts);
});
