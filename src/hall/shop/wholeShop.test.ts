/*
 * Runs the shop in a whole client that is connected to a local hall. The tests prepare the
 * player's record in that hall, let the client load it, and then buy through the same buttons as a
 * player. Results are read from the hall's item counts as well as from the texts on screen. All
 * tests share one client and one player, so their order matters, and each closes the windows it
 * has opened.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { addItems, countOf } from '../../../localhall/handlers/bagItems.ts';
import { COINS, CRYSTALS, DIAMONDS } from '../../../localhall/items.ts';
import type { Player } from '../../../localhall/Players.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { kShopMenu } from '../../core/constants/menus.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { format } from '../../core/tools/numbers.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { fieldsOf } from '../../ui/kit/layout.ts';
import { packCell } from './packCell.ts';

const client = new WholeClient();
let player: Player;

beforeAll(async () => {
  await client.start();
  env.browser = true;
  player = client.hall.players.find(globalData.myUid)!;
});
afterAll(() => {
  env.browser = false;
  return client.stop();
});

test('a coin pack no longer promises a VIP bonus once the player has enough diamonds to buy it without a top-up', async () => {
  player.user.holy_bean = 0;
  // The line above changes only the hall's record. The client has to request the user info before
  // the shop can show the new balance.
  void hub.userManager.getMyHallUserInfo(0);
  await client.time.pass(1000);
  showForm('uiShoppingMallEx', kShopMenu.COIN);
  await client.seen('uiShoppingMallEx');
  await client.time.pass(1000);

  const shop = hub.uiManager.get_loaded_ui('uiShoppingMallEx')!;
  // Looks up the cell on every call, because the list may be drawn again when the balance changes.
  const nameOfFirstPack = () => fieldsOf(shop.packs.scrollView!.content!.children[0]!, packCell).goodsName.text;
  // The pack contains 60,000 coins. The card promises 61,200, which includes a bonus of 2%, as
  // long as the player has to top up first.
  expect(nameOfFirstPack()).toBe('到手6.12万金币');
  addItems(client.hall, player, [{ prop_id: DIAMONDS, prop_num: 60 }]);
  await client.time.pass(1000);
  expect(nameOfFirstPack()).toBe('6万金币');
  shop.hide();
});

test('goods that cost an item are bought once, after the player has agreed to the price', async () => {
  const [TOKEN, DOUBLE_CARD, GOODS] = [37, 901, 3102];
  addItems(client.hall, player, [{ prop_id: TOKEN, prop_num: 40 }]);
  await client.time.pass(1000);
  const counts = () => [TOKEN, DOUBLE_CARD].map((item) => countOf(player, item));
  const [tokens = 0, cards = 0] = counts();

  const answer = async (button: 'btnok' | 'btnno') => {
    // Players may tap twice.
    for (const _ of [1, 2]) void hub.shopManager.buy(GOODS);
    await client.time.pass(1000);
    const tip = hub.uiManager.get_loaded_ui('UiHallTip')!;
    tip[button].component(UIEventListener)!.click();
    await client.time.pass(1500);
    return tip.lbmsg.text.replace(/<[^>]*>/g, '');
  };

  expect(await answer('btnno')).toBe('是否消耗15灯会令兑换1张加倍卡？');
  // Declining must cost nothing.
  expect(counts()).toEqual([tokens, cards]);

  await answer('btnok');
  // Two calls to buy must lead to a single exchange: 15 tokens fewer and one card more.
  expect(counts()).toEqual([tokens - 15, cards + 1]);
  // The client's own bag must agree with the hall after the purchase.
  expect(hub.userBagManager.getValidItemCountById(TOKEN)).toBe(tokens - 15);
  hub.uiManager.HideFrm('UiPropRewards');
  await client.time.pass(500);
});

// A player's VIP level never falls, so the lower one comes first.
test.each([
  ['coins', 0, kShopMenu.COIN, COINS, '金币'],
  ['crystals', 0, kShopMenu.SUIBEI, CRYSTALS, '穗贝'],
  ['coins', 3, kShopMenu.COIN, COINS, '金币'],
  ['crystals', 3, kShopMenu.SUIBEI, CRYSTALS, '穗贝'],
])(
  'all packs of %s cost and contain what their card and the question say at VIP level %i',
  async (_, level, page, item, unit) => {
    // Large balances, so that each pack can be paid for without a top-up.
    Object.assign(player.user, { vip_level: level, holy_bean: 50_000, gold_bean: 1_000_000 });
    void hub.userManager.getMyHallUserInfo(0);
    await client.time.pass(1000);
    showForm('uiShoppingMallEx', page);
    await client.seen('uiShoppingMallEx');
    await client.time.pass(1000);

    const shop = hub.uiManager.get_loaded_ui('uiShoppingMallEx')!;
    // When coins are bought, the first and the last number are the same balance.
    const balances = () => [item, DIAMONDS, COINS].map((id) => countOf(player, id)) as [number, number, number];
    const cells = shop.packs.scrollView!.content!.children.filter(({ active }) => active);
    // Without this check, the test would pass on an empty list, because the loop below would
    // compare nothing.
    expect(cells.length).toBeGreaterThan(2);

    for (const cell of cells) {
      const { goodsName, btnBuy } = fieldsOf(cell, packCell);
      // The question doesn't repeat the prefix 到手, so it is removed before the comparison.
      const promised = goodsName.text.replace('到手', '');
      const [amount, diamonds, coins] = balances();
      btnBuy.component(UIEventListener)!.click();
      await client.time.pass(1000);
      const { lbmsg, btnok } = hub.uiManager.get_loaded_ui('UiHallTip')!;
      const question = lbmsg.text.replace(/<[^>]*>/g, '');
      btnok.component(UIEventListener)!.click();
      await client.time.pass(1500);

      const [newAmount, newDiamonds, newCoins] = balances();
      // The price is taken from what the hall really deducted. If the diamonds went down, they
      // were the currency; otherwise the coins were. The question must name the same amount and
      // currency.
      const price =
        diamonds > newDiamonds ? `${diamonds - newDiamonds}钻石购买` : `${format(coins - newCoins)}金币兑换`;
      const received = format(newAmount - amount, 2, 1, 2) + unit;
      expect([question, received]).toEqual([`是否消耗${price}${promised}？`, promised]);
      // Closes the rewards window before the next pack is tapped.
      hub.uiManager.HideFrm('UiPropRewards');
      await client.time.pass(500);
    }
    shop.hide();
  },
);
