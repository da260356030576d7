import { afterAll, beforeAll, expect, test } from 'vitest';
import { HallServer } from '../../../localhall/HallServer.ts';
import { addAndShowItems } from '../../../localhall/handlers/bagItems.ts';
import { addExperience } from '../../../localhall/handlers/userLevels.ts';
import { addPayment } from '../../../localhall/handlers/userVip.ts';
import { FakeForm } from '../../../testing/fakeHall.ts';
import { TestClient } from '../../../testing/testClient.ts';
import { waitFor } from '../../../testing/waitFor.ts';
import { configHelper } from '../../core/config/ConfigHelper.ts';
import type { Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { RedSystem } from '../../ui/redDots/RedSystem.ts';
import { createPlayerServices } from './player.ts';

/** Used as the window of every popup. One window is enough, because only one popup is open at a time. */
const popup = new FakeForm('popup');
const hall = new HallServer();
let client: TestClient;
let stops: Stop[];

beforeAll(async () => {
  await hall.start();

  const player = createPlayerServices();
  const GRedSystem = new RedSystem();
  GRedSystem.init();

  const overlay: any = { showToast: () => {}, showWaiting: () => () => {}, hideWaiting: () => {} };
  client = await TestClient.start(hall, { ...player, GRedSystem, UiToast: overlay, UiWaiting: overlay });

  const tables = hall.resources.ab_config;
  Object.assign(hub, {
    remoteAssetsHelper: { load_res: async (address: string) => tables![address.split('://')[1]!] },
  });

  await configHelper.load_bundle_config(
    201,
    () => {},
    () => {},
  );
  Object.assign(hub.uiManager, { getUiFrmPromise: async () => popup, HideFrm: () => popup.hide() });

  const { userManager, userBagManager, vipManager, accountManager, guidehelper } = player;
  stops = [userManager, userBagManager, vipManager, accountManager, guidehelper].map((manager) => manager.wake());
});
afterAll(async () => {
  for (const stop of stops) stop();
  client.stop();
  await hall.stop();
});

const player = () => hall.players.find(client.uid)!;
const ownRecord = () => hub.userManager.getLocalUserData(client.uid);
const countItem = (item: number) => hub.userBagManager.getValidItemCountById(item);

/** Waits until the next popup is open and returns its content. */
async function nextPopup(): Promise<any> {
  await waitFor(() => expect(popup.node.active).toBe(true));
  return popup.view;
}

test('balance, items and names that the client has fetched are the same as on the server', async () => {
  await hub.userManager.getMyHallUserInfo();
  expect(ownRecord()).toMatchObject({ name: `玩家${client.uid}`, gold_bean: 100000, vip_level: 0 });

  await hub.userBagManager.getUserBag();
  expect(countItem(901)).toBe(3);

  const bot = await hub.userManager.getAiRandomInfo(100007);
  expect(bot?.name).toBeTruthy();

  const users = await hub.userManager.getUserListInfo([client.uid, 100007]);
  expect(users).toMatchObject({ [client.uid]: { name: ownRecord().name }, 100007: { name: bot!.name } });
});

test('many received items are shown in pages of ten, and then the new VIP level is announced', async () => {
  const props = Array.from({ length: 23 }, (_, at) => ({ prop_id: 1000 + at, prop_num: 1 }));
  addAndShowItems(hall, player(), [{ prop_id: 2, prop_num: 500 }, { prop_id: 901, prop_num: 2 }, ...props]);
  addPayment(hall, player(), 3000);

  const pages: number[] = [];
  for (let view = await nextPopup(); view.cells; view = await nextPopup()) {
    pages.push(view.cells.length);
    popup.hide();
  }

  expect(pages).toEqual([10, 10, 5]);
  expect([ownRecord().gold_bean, countItem(901)]).toEqual([100500, 5]);
  expect(popup.view).toMatchObject({ from: 0, to: 2 });
  expect(ownRecord()).toMatchObject({ vip_level: 2, vip_exp: 3000 });

  await popup.view.claim();
  popup.hide();

  // The next popup shows the rewards of both new VIP levels, including a portrait frame that can be equipped.
  const view = await nextPopup();
  expect(view.cells.map((cell: any) => cell.count)).toEqual(['金币*80000', '7张加倍卡', '灯笼头像框']);
  view.buttons.find((button: any) => button.node === 'wearBtn').tap();
  await waitFor(() => expect(ownRecord().head_frame).toBe(2000002));
  popup.hide();
  expect((await hub.vipManager.getVipPri())?.can_recv_vip_lv_reward).toEqual([]);
});

test('the reward of an account level can be claimed only once', async () => {
  addExperience(hall, player(), 150);
  await waitFor(() => expect(hub.accountManager.canGetFreeRward()).toBe(2));
  expect(ownRecord()).toMatchObject({ account_level: 2, account_exp: 150 });
  expect(await nextPopup()).toEqual({ old_level: 1, new_level: 2 });
  popup.hide();

  await hub.accountManager.getFreeReward([2]);
  expect((await nextPopup()).cells).toMatchObject([{ name: '金币' }]);
  popup.hide();
  expect(await hub.accountManager.getFreeReward([2])).toBeNull();
});
