/*
 * Puts the exchange windows into fixed states, so that each entry of `shots` can be run on its
 * own. The entries open a window in the hall and then fill it through its fields, the shared
 * manager or a replaced request. The prize entries go through `openPage` first, so the
 * confirmation opens over the page that contains the prize.
 */
import { sleep } from '../../../core/timers/sleep.ts';
import { enterHall, overHall, waitUntil } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { hub } from '../../../hub.ts';

async function openPage(id: number): Promise<void> {
  const form = (await overHall('UiDuiHuanLayer')())!;
  // An empty map has size 0, which is falsy, so the tab is chosen only after prizes have arrived.
  await waitUntil(() => hub.duihuanManager.duihuanMap.size);
  await sleep(100);
  form.tabMenu.choose(id);
}

const openPrize = (pageIndex: number, prize_id_now: number) => async () => {
  await openPage(pageIndex);
  // `openForm` gets only the window's name, so the prize is set on the shared manager beforehand.
  Object.assign(hub.duihuanManager, { prize_id_now });
  await openForm('UiDuiHuanConfirm');
};

export const shots = {
  UiDuiHuanLayer: () => openPage(1),
  exchangeGoods: () => openPage(3),
  UiDuiHuanConfirm: openPrize(1, 103),
  lockedPrize: openPrize(3, 305),
  UiDuiHuanAddress: async () => {
    const form = (await overHall('UiDuiHuanAddress')())!;
    await hub.mapManager.init();
    form.nameEditbox.text = '李小红';
    form.phoneEditbox.text = '13812345678';
    form.detailEditbox.text = '春熙路街道锦江小区3栋2单元501';
    // Codes of province, city and county, in the format of `codesOf`.
    form.areas.location = '510000,510100,510104';
  },
  UiDuiHuanRecord: async () => {
    const past = [
      { prize_id: 301, create_time: 1.79e9, num: 1, state: 0 },
      { prize_id: 201, create_time: 1.78e9, num: 3, state: 1 },
    ];
    // Replace the HTTP calls only now, because the login needs them, too.
    await enterHall();
    Object.assign(hub.httpHelper, { request: async () => ({ status: 0, data: past }) });
    await openForm('UiDuiHuanRecord');
  },
  UiPhoneCharge: async () => {
    await overHall('UiPhoneCharge', 10021)();
  },
};
