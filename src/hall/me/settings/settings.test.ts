/*
 * Drives the settings window against a fake hall and a virtual clock. Before each test, the
 * services, config tables and replies are set up again and a new form is fetched but not shown, so
 * a test can arrange the state first and then call `show` itself. The tests act through toggles
 * and click listeners, pass virtual time where something has to load, and check the nodes, the
 * stored settings, or the requests and toasts that the fake hall has collected.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { D } from '../../../core/config/D.ts';
import { kOrnamentType, MakeupType } from '../../../core/constants/dress.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { SettingHelper, settingHelper } from '../../../core/records/SettingHelper.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { Toggle } from '../../../engine/widgets/Toggle.ts';
import { hub } from '../../../hub.ts';
import { me } from '../../../services/player/me.ts';
import { createPlayerServices } from '../../../services/player/player.ts';
import { shopHelper } from '../../../services/shop/shopHelper.ts';
import { shopService } from '../../../services/shop/shopService.ts';
import type { OptionName } from './BaseSettingPage.ts';
import { generalPage } from './generalPage.ts';
import '../../../ui/common/forms.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import '../../popups/web/forms.ts';
import './forms.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import { equipPage, MjEquipPage } from './MjEquipPage.ts';
import type { UiHallSetting } from './UiHallSetting.ts';

let time: VirtualClock;
let hall: FakeHall;
let form: UiHallSetting;

/** Ids of the table cloths in the shop. The skin of each cloth has the same id. */
const SHOP_IDS = [30, 5, 12, 40, 7];
/**
 * With these, the window lists six cloths: the default one, then 7, 12 and 30, which are owned,
 * then 5 and 40, which are for sale.
 */
const OWNED_IDS = [30, 12, 7];

beforeEach(async () => {
  time = setClock(new VirtualClock());
  // Set again for each test, because one of the tests changes it to 'ios'.
  env.os = 'other';
  hall = new FakeHall({
    getSkins: { ret: 1, data: OWNED_IDS.map((dress_id) => ({ dress_id, own_flag: 1 })) },
    getShopGoods: { ret: 1, goods_list: SHOP_IDS.map((goods_id) => ({ goods_id })) },
    buyGoods: { ret: 1, reward: [] },
  });

  Object.assign(hub, createUiServices(), createPlayerServices(), { shopHelper, shopService });
  hub.UiToast = { showToast: (text: string) => hall.toasts.push(text) } as never;

  // Builds a config table keyed by id. Objects list integer keys in ascending order, so going
  // through a table gives 5, 7, 12, 30, 40, whatever the order of `SHOP_IDS`.
  const rows = <Row>(row: (id: number) => Row) => Object.fromEntries(SHOP_IDS.map((id) => [id, row(id)])) as never;
  D.shopGoods = rows((id) => ({
    goods_id: id,
    goods_reward: id,
    goods_name: `桌布${id}`,
    currency: 1,
    goods_price: 60,
  }));

  // Goods, item and dress rows share one id, so following a reward from `shopGoods` through
  // `itemList` to `itemDress` ends at the same number.
  D.itemList = rows((id) => ({ itemId: id, effectParameter: id }));
  D.itemDress = rows(() => ({ dressType: MakeupType.DeskBg }));

  const stop = app.run();
  form = (await hub.uiManager.getUiFrmPromise('UiHallSetting'))!;

  // Vitest runs the returned function after each test. It stops the app and empties the canvas, so
  // that no nodes are left for the next test.
  return () => {
    stop();
    app.scene.canvas.removeChildren();
  };
});

/**
 * Calls the click listener directly, without a real touch. A node that has no listener makes the
 * test fail here.
 */
const tap = (node: Node) => node.component(UIEventListener)!.onClick!({} as never);

/**
 * The pause gives the page time to load its list before the test reads it.
 */
async function openTab(index: number): Promise<void> {
  form.togGroup.toggles[index]!.isChecked = true;
  await time.pass(100);
}

test('settings are restored after a restart', () => {
  form.show();

  const [general] = form.content.children;
  const { toggles, male } = fieldsOf(general!, generalPage);
  const toggle = (name: OptionName) => toggles.child(name)!.component(Toggle)!;
  const before = new SettingHelper();

  // The new values are the opposites of the stored ones, so the test can't pass just because a
  // default happens to match.
  toggle('music').isChecked = !before.game_music;
  toggle('chupaifangda').isChecked = !before.chupaifangda;
  male.isChecked = true;

  // A second helper stands for the restart: it sees the changes only if they were stored outside
  // the first instance.
  const { game_music, chupaifangda, shengdao } = new SettingHelper();
  expect([game_music, chupaifangda, shengdao]).toEqual([!before.game_music, !before.chupaifangda, 1]);
});

test('players who have switched large tile faces off in the hall can switch them on at the table', async () => {
  form.show();
  fieldsOf(form.content.children[0]!, generalPage).toggles.child('paifangda')!.component(Toggle)!.isChecked = false;

  // The page for the table is built on its own, outside the settings window, and shares only the
  // stored setting with it.
  const tablePage = buildNode(equipPage({ hasFaces: true }), 'skins');
  app.scene.canvas.add(tablePage);
  await time.pass(100);
  const page = new MjEquipPage(tablePage);
  page.show();
  const [small, large] = fieldsOf(tablePage, equipPage).faces.toggles;
  expect([small!.isChecked, settingHelper.hasLargeFaces]).toEqual([true, false]);

  large!.isChecked = true;
  expect(settingHelper.hasLargeFaces).toBe(true);
  page.hide();
});

test('the settings show a shorter list of options on the first tab if they are opened for a game without tiles', async () => {
  const visiblePage = () => form.content.children.findIndex((page) => page.active);
  form.show(1);

  const seen = [visiblePage()];
  await openTab(1);
  seen.push(visiblePage());
  form.show();
  // Opening with 1 puts the page at index 3 on the first tab, the second tab still shows page 1,
  // and opening without an argument brings page 0 back.
  expect([...seen, visiblePage()]).toEqual([3, 1, 0]);
});

const cloths = () => fieldsOf(form.content.children[1]!, equipPage).desks.children.filter((cell) => cell.active);
/**
 * Cloths for sale have no toggle and never match. The result is -1 if no cloth is marked.
 */
const selectedIndex = () => cloths().findIndex((cell) => cell.component(Toggle)?.isChecked);

test('the settings list the default table cloth, then owned ones, then those for sale, and mark the selected one', async () => {
  // The selected cloth is the third of all cloths, but the second of those owned.
  settingHelper.desk_select = 3;
  form.show();
  await openTab(1);
  // The default cloth and the three owned ones can be selected, so they have a toggle; the last
  // two are for sale.
  expect(cloths().map((cell) => !!cell.component(Toggle))).toEqual([true, true, true, true, false, false]);
  // `desk_select` counts through all cloths by ascending id: 5, 7, 12, so 3 means cloth 12. In the
  // list it follows the default cloth and 7, which gives index 2.
  expect(selectedIndex()).toBe(2);
  cloths()[0]!.component(Toggle)!.isChecked = true;
  expect([selectedIndex(), settingHelper.desk_select]).toEqual([0, 0]);
});

test('the settings mark the table cloth that an equipped skin shows, and a tap on another one replaces the skin', async () => {
  const [skin, plainSkin] = [5, 6];
  D.itemDress[skin] = { dressType: kOrnamentType.DESKTOP, dressPrefab: 'desk_pond' } as never;
  D.itemDress[plainSkin] = { dressType: kOrnamentType.DESKTOP, dressPrefab: 'desk_Node_default' } as never;
  // 0 stands for the default cloth, yet it isn't marked below, because the equipped skin takes
  // precedence over this setting.
  settingHelper.desk_select = 0;
  me().eff_paizhuo = skin;
  form.show();
  await openTab(1);
  expect(selectedIndex()).toBe(-1);

  // The player equips the last owned cloth, for example with the button in the message about the purchase.
  D.itemDress[30] = { dressType: kOrnamentType.DESKTOP, dressPrefab: 'desk_rose' } as never;
  me().eff_paizhuo = 30;
  // No time passes after the change, so the open window has to move the mark at once. Cloth 30
  // comes after the default one, 7 and 12.
  expect(selectedIndex()).toBe(3);

  cloths()[0]!.component(Toggle)!.tap();
  await time.pass(100);
  // Choosing the default cloth while a skin is equipped sends a request for the skin whose prefab
  // is the default desk, here 6.
  const equipped = hall.sent.filter(({ request }) => request === 'equipSkin').map(({ equip_id }) => equip_id);
  expect([selectedIndex(), equipped]).toEqual([0, [plainSkin]]);
});

test('the list of table cloths is loaded again after a reconnect if it failed to load', async () => {
  const { getShopGoods: answer } = hall.replies;
  // A failed reply leaves just the default cloth in the list, which is the 1 expected below; the
  // other five appear after `renew`.
  hall.replies.getShopGoods = { ret: 0 };
  form.show();
  await openTab(1);

  const before = cloths().length;
  hall.replies.getShopGoods = answer;
  form.renew();
  await time.pass(100);
  expect([before, cloths().length]).toEqual([1, 6]);
});

test('a table cloth can be bought, and the list is updated after a purchase', async () => {
  const buy = vi.fn(async () => ({ is: 'bought' }) as const);
  Object.assign(hub, { shopManager: { buy } });
  form.show();
  await openTab(1);

  // The last two cells are 5 and 40, so the first of them offers cloth 5.
  const [offer] = cloths().slice(-2);
  tap(offer!);
  expect(buy).toHaveBeenCalledWith(5, expect.anything());

  const requestCount = () => hall.sent.filter(({ request }) => request === 'getShopGoods').length;
  const before = requestCount();

  eventMananger.sendEvent(EventName.on_bought, { goods: [], act_id: 0, reward: [] });
  // The request is counted right after the event, without passing time, so the list must be
  // requested immediately.
  expect(requestCount()).toBe(before + 1);
});

test('the settings show when the account will be canceled, and check this again each time they open', async () => {
  env.os = 'ios';
  // The form from the setup was created while `os` was 'other', so a new one is needed for the
  // change to affect how it is built.
  form.node.destroy();
  form = (await hub.uiManager.getUiFrmPromise('UiHallSetting'))!;

  // Months count from 0, so this is January 2. The date is in local time, which keeps the expected
  // text the same in every time zone.
  let data: object = { type: 1, time: new Date(2026, 0, 2, 3, 4).getTime() / 1000 };
  Object.assign(hub, { httpHelper: { getForm: () => ({}), request: async () => ({ status: 0, data }) } });

  const reopen = async () => {
    form.show();
    await time.pass(100);
    // Gives false instead of a text if the time is hidden.
    return [form.cancelLab.text, form.cancelTime.node.active && form.cancelTime.text];
  };
  const seen = [await reopen()];

  // The changed reply shows up only if the second opening asks the server again.
  data = { type: 0 };
  seen.push(await reopen());
  expect(seen).toEqual([
    ['注销中', '2026.01.02 03:04注销'],
    ['注销账号', false],
  ]);
});

test('players who want to cancel their account are told if the operator has no page for it', async () => {
  form.show();
  tap(form.btn_zhuxiao);
  await time.pass(1000);
  expect(hall.toasts).toEqual(['功能暂未开放,尽请期待!']);
});
