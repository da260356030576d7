/*
 * Tests the wardrobe, and the windows that work with it, in a whole client that talks to a local
 * hall. The tests share one client and one player, so purchases, equipped skins and balances carry
 * over from one test to the next. Tests that swap a handler, the shop's list or the voice table
 * therefore put the original back. A typical test opens a menu with `openMenu`, picks a cell by
 * its name, taps a button of the detail card and compares the nodes with the player's record.
 * After each action, time has to pass so that replies and events can arrive.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { storeItems } from '../../../../../localhall/handlers/bagItems.ts';
import { WholeClient } from '../../../../../testing/wholeClient.ts';
import { D, rowsOf } from '../../../../core/config/D.ts';
import { kOrnamentType } from '../../../../core/constants/dress.ts';
import { kBackpackMenu, kShopMenu } from '../../../../core/constants/menus.ts';
import { ShopType } from '../../../../core/constants/shopGoods.ts';
import { navTo } from '../../../../core/tools/navigation.ts';
import type { Node } from '../../../../engine/Node.ts';
import { ScrollView } from '../../../../engine/widgets/ScrollView.ts';
import { transformOf } from '../../../../engine/widgets/UITransform.ts';
import { hub } from '../../../../hub.ts';
import { me } from '../../../../services/player/me.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import type { WindowName } from '../../../../ui/forms/Forms.ts';
import { shownForms } from '../../../../ui/forms/sceneForms.ts';
import { openForm, showForm } from '../../../../ui/forms/showForm.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import type { ListView } from '../../../../ui/list/ListView.ts';
import { detailCard, priceRow } from '../../../shop/OfferDetail.ts';
import { offerPage } from '../../../shop/OfferPage.ts';
import { dressPage } from './DressPage.ts';
import { dressCell } from './dressCell.ts';
import { DRESS_MENUS, wardrobePosition } from './menus.ts';
import { shelvesOf } from './shelves.ts';
import { equipPlainSkin } from './takeOff.ts';
import { wearCard } from './WearDetail.ts';
import { equipWearable } from './wear.ts';

const client = new WholeClient();
const { time, hall } = client;
beforeAll(async () => {
  await client.start();
  // Close the daily sign-in popup, because popups with rewards wait until it has closed.
  hub.uiManager.HideFrm('uiActSignIn', false);
  await time.pass(1000);
});
afterAll(() => client.stop());

/**
 * Calls the click handler directly, so it neither checks whether the node is visible nor whether
 * another window covers it. Tests that care about this must check `active` themselves.
 */
const tap = async (node: Node) => {
  node.component(UIEventListener)!.onClick!({} as never);
  await time.pass(1000);
};

/** Confirms a purchase and closes the reward shown afterwards. */
async function confirm(): Promise<void> {
  // The dialog has to be on screen before its button can be looked up. The reward window likewise
  // appears only some time after the tap.
  await client.seen('UiHallTip');
  await tap((hub.uiManager.get_loaded_ui('UiHallTip') as any).btnok);
  await client.seen('UiPropRewards');
  hub.uiManager.HideFrm('UiPropRewards', false);
  await time.pass(500);
}

/**
 * Returns the form, the fields of its detail card, and `choose`, which taps the cell with a given
 * name. The fields refer to live nodes, so they can be read again after each step. `choose` throws
 * if no active cell has that name, for example because the skin is on another tab.
 */
async function openMenu(menu: number) {
  await openForm('uiBackpack_new', wardrobePosition(menu));
  await time.pass(1000);

  const form = hub.uiManager.get_loaded_ui('uiBackpack_new')!;
  const page = fieldsOf(form.dressPage, dressPage);
  const detail = fieldsOf(page.wearing, wearCard);
  const choose = async (name: string) => {
    const cells = page.dresses.scrollView!.content!.children.filter(({ active }) => active);
    await tap(cells.find((cell) => fieldsOf(cell, dressCell).goodsName.text === name)!);
  };

  return { form, detail, choose };
}

test('a skin can be bought once and then equipped, and the window with its prices closes after a reconnect', async () => {
  const { form, detail, choose } = await openMenu(kBackpackMenu.HALL_SCENE);
  await choose('竹林');
  expect([detail.btnUse.active, detail.btnBuy.active]).toEqual([false, true]);
  await tap(detail.btnBuy);

  // The reference stays valid after the window hides, because the same form is shown again by the
  // second tap on the buy button.
  const tips = hub.uiManager.get_loaded_ui('uiBackpackBuyTips')!;
  // The skin may already have been bought, because the response to a purchase can get lost with the connection.
  client.line.cut();
  // The reconnect signs the player in again, and `closeIfOpen` listens to that event.
  await client.until('the end of the offer', () => !tips.node.active);
  // Gives the wardrobe time to fetch the skins again, so that the next tap acts on the refreshed
  // detail card.
  await time.pass(2000);
  await tap(detail.btnBuy);

  // Read only after the reconnect, so that the difference below contains nothing but the price of
  // the purchase.
  const coins = me().gold_bean;
  const [buy] = tips.btnGroup.content!.children.map((row) => fieldsOf(row, priceRow).buy);

  await tap(buy!);
  await confirm();
  await client.until('the dress', () => detail.btnUse.active);
  expect([me().gold_bean - coins, tips.node.active, detail.btnBuy.active]).toEqual([-20_000, false, false]);
  await tap(detail.btnUse);
  expect([me().eff_hall, detail.inUse.active, detail.btnUse.active]).toEqual([800002, true, false]);
  form.hide();
});

test('an equipped skin is marked as such even if the list of skins can’t be fetched again', async () => {
  const { form, detail, choose } = await openMenu(kBackpackMenu.ORNAMENT);
  const { handlers } = hall;
  const { getSkins } = handlers;
  // Replaces the list of skins with a reply that contains none. The menu is already open at this
  // point, so its cells are still there to be tapped.
  handlers.getSkins = () => ({ ret: 0 }) as never;

  await choose('碧海');
  const before = detail.inUse.active;
  await tap(detail.btnUse);
  // The handler is put back before the expectation, because a failing expectation would otherwise
  // leave it broken for the tests that follow.
  Object.assign(handlers, { getSkins });
  expect([before, detail.inUse.active, detail.btnUse.active]).toEqual([false, true, false]);
  form.hide();
});

test('the window with the prices of a skin closes if the skin was bought although the response got lost', async () => {
  const { form, detail, choose } = await openMenu(kBackpackMenu.ORNAMENT);
  await choose('胭脂');
  await tap(detail.btnBuy);

  const { handlers } = hall;
  const { buyGoods } = handlers;
  // Runs the real handler, so the hall does book the purchase, but `void` discards its reply and
  // the client gets no result.
  handlers.buyGoods = async (call: any) => void (buyGoods as (call: any) => unknown)(call);

  const tips = hub.uiManager.get_loaded_ui('uiBackpackBuyTips')!;
  const [buy] = tips.btnGroup.content!.children.map((row) => fieldsOf(row, priceRow).buy);
  await tap(buy!);
  await confirm();
  // Long enough for the client to give up waiting for the reply and report an unknown outcome,
  // which closes the window.
  await time.pass(25_000);
  Object.assign(handlers, { buyGoods });

  // The use button proves that the wardrobe has fetched the skins again: without a reply to the
  // purchase, that is how it learns that the skin is now owned.
  expect([tips.node.active, detail.btnUse.active]).toEqual([false, true]);
  form.hide();
});

test('a title shows how to get it, in the words of the config table if there are any', async () => {
  // Gives the second title its own text, while the first one keeps the general text about
  // achievements.
  Object.assign(D.itemDress[1700003]!, { buydescribe: '排位赛获取' });

  const { form, detail, choose } = await openMenu(kBackpackMenu.USER_TITLE);
  await choose('百战老将');

  // Both titles are shown in the same label, so the first text has to be saved before the next
  // cell is chosen.
  const before = detail.term.text;
  await choose('雀坛名宿');
  expect([before, detail.term.text]).toEqual(['成就获取', '排位赛获取']);
  form.hide();
});

test('a single tap equips a bought voice for its game', async () => {
  // Sets the balance in the hall's own record, because the hall decides whether the player can
  // pay.
  hall.players.find(me().uid)!.user.holy_bean = 1000;
  void hub.shopManager.buy(417);
  await confirm();

  const { form, choose } = await openMenu(kBackpackMenu.VOICE);
  await choose('川妹子');
  // The field maps a game to its voice, here game 4041 to voice 101. The choice was made by
  // tapping the cell alone, without the use button.
  expect(me().voice_pack_v2).toEqual({ 4041: 101 });
  form.hide();
});

test('a voice that the shop no longer lists is not offered', async () => {
  const list = hub.shopManager.allShopData[ShopType.Makeup]!;
  const offered = async () => {
    // The promise is kept and awaited only after time has passed, since the reply needs that time
    // to arrive.
    const shelves = shelvesOf(kBackpackMenu.VOICE);
    await time.pass(500);
    return (await shelves)!.flatMap(({ wearables }) => wearables).some(({ canBuy }) => canBuy);
  };
  const before = await offered();

  // An empty object rather than undefined: `voiceShelves` loads the list again only if there is
  // none. With `{}` it takes the list as loaded, no goods match, and `canBuy` is false for every
  // voice.
  hub.shopManager.allShopData[ShopType.Makeup] = {};
  expect([before, await offered()]).toEqual([true, false]);
  hub.shopManager.allShopData[ShopType.Makeup] = list;
});

test('each game with a voice has its own tab, no matter how many there are', async () => {
  const before = D.voice;
  const games = Object.keys(D.gameInfo).slice(0, 10).map(Number);

  // Builds one voice per game with ids counting up from 101, so ten games get the voices 101 to
  // 110. The tabs are derived from `gameid`, which is why a single voice is enough for a tab.
  D.voice = Object.fromEntries(
    games.map((gameid, at) => [101 + at, { voiceid: 101 + at, gameid, dressId: 700101, type: [2, 1] }]),
  ) as never;

  const { form } = await openMenu(kBackpackMenu.VOICE);
  const { types, tabs } = fieldsOf(form.dressPage, dressPage);

  expect(types.toggles.filter(({ node }) => node.active)).toHaveLength(games.length);
  // The tabs must be wider than the area that shows them; otherwise this test wouldn't cover the
  // case in which they need scrolling.
  expect(transformOf(tabs.content!).width).toBeGreaterThan(transformOf(tabs.node).width);
  D.voice = before;
});

test('a menu of the wardrobe has a red dot until the player has looked at everything new in it', async () => {
  const { form } = await openMenu(kBackpackMenu.ORNAMENT);
  const menus = form.menus.node.component(ScrollView)!.content!.children;
  // Returns the positions of the menus with a dot. `flatMap` drops the empty arrays of the others,
  // so no dots at all gives `[]`.
  const menusWithDot = () => menus.flatMap((menu, at) => (menu.child('redPoint')!.active ? at : []));
  // The menus are shown in the order of `DRESS_MENUS`, so the index there is also the position of
  // the child node.
  const at = DRESS_MENUS.indexOf(kBackpackMenu.DRESS_UP);
  const before = menusWithDot();
  hub.GRedSystem.setNews('backpack_dressup_headframe_item', 1);

  const during = menusWithDot();
  hub.GRedSystem.setNews('backpack_dressup_headframe_item', 0);
  expect([before, during, menusWithDot()]).toEqual([[], [at], []]);
  form.hide();
});

test('looking at one of two new skins leaves the other one marked as new, even while a list is loading', async () => {
  const frames = [20002, 20003].map((prop_id) => ({ prop_id, prop_num: 1 }));
  // Puts the frames straight into the hall's storage. The client doesn't learn of them that way,
  // so the next line makes it fetch the bag.
  storeItems(hall, hall.players.find(me().uid)!, frames);
  void hub.userBagManager.on_bag_dress_refresh();
  await time.pass(1000);

  const { form, choose } = await openMenu(kBackpackMenu.DRESS_UP);
  const count = () => hub.GRedSystem.getNews('backpack_dressup_headframe_item');
  const before = count();

  // Not awaited, so that the following tap happens while the list is still being loaded.
  form.refreshBackPack();
  await choose('灯笼');
  // Opening the menu leaves both frames new. Choosing one lowers the count from 2 to 1, and
  // choosing the other brings it to 0.
  expect([before, count()]).toEqual([2, 1]);
  await choose('翠竹');
  expect(count()).toBe(0);
  form.hide();
});

test('after buying the last skin of a long list, or equipping it, the list shows the selected one', async () => {
  const scrollToEnd = async (list: ListView) => {
    list.scrollToPage(list.count, 1);
    await time.pass(500);
    await tap(list.scrollView!.content!.children.filter(({ active }) => active).at(-1)!);
    // Makes sure that the list has really scrolled. Without this, the offsets of 0 expected at the
    // end would prove nothing.
    expect(list.scrollView!.offset.y).toBeGreaterThan(0);
  };

  const player = hall.players.find(me().uid)!;
  player.user.holy_bean = 10_000;
  const shop = (await openForm('uiShoppingMallEx', kShopMenu.SPECIAL_EFFECTS))!;
  await time.pass(1000);
  const { offers, detail: offer } = fieldsOf(shop.choice, offerPage);
  await scrollToEnd(offers);
  const [price] = fieldsOf(offer, detailCard).prices.content!.children;
  await tap(fieldsOf(price!, priceRow).buy);
  await confirm();
  await time.pass(1000);
  shop.hide();

  // An item refers to its skin through `effectParameter`. Owning all skins of this type makes the
  // list long enough to scroll.
  const winEffects = rowsOf(D.itemList).filter(
    ({ effectParameter = 0 }) => D.itemDress[effectParameter]?.dressType === kOrnamentType.EFFECT_HU,
  );
  storeItems(
    hall,
    player,
    winEffects.map(({ itemId }) => ({ prop_id: itemId, prop_num: 1 })),
  );
  const { form, detail } = await openMenu(kBackpackMenu.SPECIAL_EFFECTS);
  const { dresses } = fieldsOf(form.dressPage, dressPage);
  await scrollToEnd(dresses);
  await tap(detail.btnUse);

  // Equipping moves the skin from the end of the list to the front, as `compareWearables` puts
  // equipped skins first. An offset of 0 means that the list has followed it there.
  expect([offers.scrollView!.offset.y, dresses.scrollView!.offset.y, detail.inUse.active]).toEqual([0, 0, true]);
  form.hide();
});

test('the table preview hides all windows, and shows them again when it closes for any reason', async () => {
  const visibility = (name: WindowName) => hub.uiManager.getUIVisible(name);
  const { form } = await openMenu(kBackpackMenu.ORNAMENT);
  const meta = { deskName: 'desk_Node_sea' };
  const preview = (await hub.uiManager.getUiFrmPromise('uiTablePreview'))!;

  // The preview is closed while the table is still loading.
  preview.show(0, meta);
  // Called without any wait after `show`, so the table finishes loading after the preview has
  // closed and must not hide the windows then.
  preview.hide();
  await time.pass(1000);
  expect([visibility('uiBackpack_new'), visibility('UiHallMain')]).toEqual([true, true]);
  preview.show(0, meta);
  await client.until('the desk', () => !visibility('uiBackpack_new'));
  expect(visibility('UiHallMain')).toBe(false);
  // Switches the table while the preview is open. A single close must still bring the windows
  // back.
  preview.show(0, { deskName: 'desk_Node_rouge' });
  await time.pass(1000);
  // Closes the preview through the manager instead of its own `hide`, to cover the other way in
  // which it can close.
  hub.uiManager.HideFrm('uiTablePreview');
  expect([visibility('uiBackpack_new'), visibility('UiHallMain')]).toEqual([true, true]);
  form.hide();
});

test('a window that closes during the table preview stays closed', async () => {
  const { form } = await openMenu(kBackpackMenu.ORNAMENT);
  const preview = (await openForm('uiTablePreview', 0, { deskName: 'desk_Node_sea' }))!;
  await client.until('the desk', () => !hub.uiManager.getUIVisible('uiBackpack_new'));
  // The order matters: the wardrobe closes while the preview still hides it, so the preview must
  // not bring it back when it closes in turn.
  form.hide();
  preview.hide();
  expect(hub.uiManager.getUIVisible('uiBackpack_new')).toBe(false);
});

test('a preview opened from a lobby doesn’t open the hall', async () => {
  const visibility = () => (['UiGoldMain', 'UiHallMain'] as const).map((name) => hub.uiManager.getUIVisible(name));
  navTo(2);
  await client.seen('UiGoldMain');

  const preview = (await hub.uiManager.getUiFrmPromise('uiTablePreview'))!;
  // On the second pass, the table has already been loaded.
  for (const _ of 'ab') {
    preview.show(0, { deskName: 'desk_Node_sea' });
    await time.pass(1000);
    expect(visibility()).toEqual([false, false]);
    preview.hide();
    // Only the lobby comes back, because the hall was already hidden beneath it before the preview
    // opened.
    expect(visibility()).toEqual([true, false]);
  }

  hub.uiManager.HideFrm('UiGoldMain');
  // The hall appears once the lobby itself closes, so the preview hasn't disturbed the usual
  // return to it.
  expect(visibility()).toEqual([false, true]);
});

test('the bag shows only items if opened from the hall, and everything otherwise', async () => {
  const bag = (await openForm('uiBackpack')) as any;
  const tabs = () => bag.menus.tabs.map(({ id }: { id: number }) => id);
  expect(tabs()).toEqual([1, 2, 3, 4, 5, 6, 7]);
  // Restricts the bag to one menu, which leaves tab 1 and shows the page for items instead of the
  // one for skins.
  bag.showAndHideByMenu([kBackpackMenu.PROP]);
  expect([tabs(), bag.propPage.active, bag.dressPage.active]).toEqual([[1], true, false]);
  bag.hide();
});

test('choosing a color in the settings removes the table skin that would hide it', async () => {
  // Equips the skin directly, without opening the wardrobe. The test has to wait for the player's
  // record to change, because `equipPlainSkin` does nothing while the plain skin is worn.
  void equipWearable({ dressId: 6000002, isOwned: true, isWorn: false, isNew: false, canBuy: false, until: 0 });
  await client.until('the desk', () => me().eff_paizhuo === 6000002, 5);
  void equipPlainSkin(kOrnamentType.DESKTOP);
  // 6000001 is the skin that `plainSkinId` finds in the config table by its type and its prefab
  // `desk_Node_default`.
  await client.until('the plain desk', () => me().eff_paizhuo === 6000001, 5);
});

test('a player who has to sign in again while previewing a table sees only the login screen', async () => {
  await openMenu(kBackpackMenu.ORNAMENT);
  showForm('uiTablePreview', 0, { deskName: 'desk_Node_sea' });
  await client.until('the desk', () => !hub.uiManager.getUIVisible('uiBackpack_new'));

  hub.scenceManager._enter_loginMain();
  await client.seen('uiLoginMain');
  // Compares the whole list of shown forms, so a wardrobe or hall brought back by the closing
  // preview would make the test fail.
  expect(shownForms().map(({ node }) => node.name)).toEqual(['uiLoginMain']);
});
