/*
 * Provides named scenes that show the reward and VIP windows with prepared data. Each scene enters
 * the hall first, then brings up its content by sending a hall message event, calling a service on
 * `hub`, opening a form or building a panel of its own. Some scenes change the shared tables in
 * `D` before that, and don't restore them afterwards.
 */
import { D } from '../../../core/config/D.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { enterHall } from '../../../demo/enterHall.ts';
import { openForm } from '../../../demo/shots.ts';
import { app } from '../../../engine/app.ts';
import { clock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import type { Reward } from '../../../services/player/rewards/rewards.ts';
import type { FormOf } from '../../../ui/forms/Forms.ts';
import { showAndSetUp } from '../../../ui/forms/showForm.ts';
import { text } from '../../../ui/kit/elements/basic.ts';
import { panel } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode, fieldsOf } from '../../../ui/kit/layout.ts';
import { INK, JADE } from '../../../ui/kit/palette.ts';

/** Shows rewards as if the server had sent them in a push message, in front of the running hall. */
const openPushed =
  (data: Reward[], extraFields: object = {}) =>
  async () => {
    await enterHall();
    // The extra fields are spread last, so they can replace the defaults: `vipRewards` turns
    // `window_type` 0 into 78 this way.
    eventMananger.sendEvent(EventName.on_deal_hallmsg, Hall.rewardReceived.id, {
      window_type: 0,
      data,
      ...extraFields,
    });
  };
/**
 * Turns pairs of id and quantity into rewards: [2, 50_000] becomes { prop_id: 2, prop_num: 50_000
 * }.
 */
const makeRewards = (...props: [number, number][]) => props.map(([prop_id, prop_num]) => ({ prop_id, prop_num }));
const ITEMS = [1, 2, 7, 16, 901, 902, 903, 904, 905, 3008, 20002, 20003, 20004, 20101];

const labelStyle = { fontSize: 26, weight: 700 } as const;
const playerCard = panel(
  { size: [620, 330], title: '玩家' },
  {
    'name@Label': text('', { ...labelStyle, at: [0, 60] }),
    'before@Label': text('', { ...labelStyle, at: [0, 0], color: INK.faded }),
    'now@Label': text('', { ...labelStyle, at: [0, -60], color: INK.warning }),
  },
);

/** Shows the player's own balances before and after the daily gift, which is requested after a second. */
async function livePlayer(): Promise<void> {
  await enterHall();

  const { name, before, now } = fieldsOf(buildNode(playerCard, 'player', app.scene.canvas), playerCard);
  // `balances` reads this object anew on each call, so the display can only change if the same
  // object is updated in place.
  const me = hub.userManager.getLocalUserData(globalData.myUid);
  const balances = () => `金币 ${me.gold_bean}　钻石 ${me.holy_bean}`;
  const show = () => {
    name.text = me.name;
    now.text = `现在　${balances()}`;
  };

  // Written once and left alone by `show`, so the old balances stay visible for comparison after
  // the gift arrives.
  before.text = `之前　${balances()}`;
  show();
  // The listener is added before the request is scheduled, so the change it causes can't be
  // missed.
  eventMananger.AddListener(EventName.on_user_change, show);
  clock.after(1000, () => void hub.vipManager.usePri(0, 1, []));
}

export const shots = {
  livePlayer,
  reward: openPushed(makeRewards([2, 50_000])),
  rewards: openPushed(makeRewards([2, 50_000], [1, 100], [901, 3])),
  /** Enough rewards for three pages of the reward popup. */
  manyRewards: async () => {
    await enterHall();
    // The made-up ids get copies of item 903, each with its own id, so that the popup finds an
    // entry for them in the item table.
    for (let id = 30_000; id < 30_011; id++) D.itemList[id] = { ...D.itemList[903]!, itemId: id };
    // The 14 listed items and 11 made-up ones add up to 25 rewards, which fill pages of 10, 10 and
    // 5.
    const ids = [...ITEMS, ...Array.from({ length: 11 }, (_, i) => 30_000 + i)];
    const data = ids.map((prop_id) => ({ prop_id, prop_num: 1 }));
    eventMananger.sendEvent(EventName.on_deal_hallmsg, Hall.rewardReceived.id, { window_type: 0, data });
  },
  longRewards: async () => {
    await enterHall();
    // This changes the table entry itself, not a copy, and throws if the entry doesn't exist. The
    // tables must therefore be filled by the time the hall has been entered.
    Object.assign(D.itemList[903]!, { itemName: '春节限定豪华好友房房卡礼盒', itemUnit: '张' });
    Object.assign(D.itemList[20002]!, { duringType: 1, duringTime: 7 * 86_400 });
    hub.UiPropRewards.showProp({ props: makeRewards([2, 128_650_000], [903, 123_456], [16, 1_234_567], [20002, 1]) });
  },
  offeredRewards: openPushed(makeRewards([2, 5000], [20003, 1]), {
    reward_type: [1, 2, 4],
    reward_multiple: [0, 3, 1],
    extra_compensate: [{ origin_prop_id: 2, prop_id: 1, prop_num: 20 }],
  }),
  vipRewards: openPushed(makeRewards([2, 30_000], [16, 500]), { window_type: 78 }),
  drawnRewards: openPushed(makeRewards([2, 30_000], [20002, 1], [901, 2], [20004, 1], [1, 5], [903, 1], [904, 8]), {
    window_type: 80,
    extra_compensate: [{ origin_prop_id: 20004, prop_id: 2, prop_num: 1000 }],
  }),
  levelReward: async () => {
    await enterHall();
    hub.UiPropRewards.showProp({ props: makeRewards([2, 3000], [1, 20]) }, 'accountLevelUp');
  },
  vipLevel: async () => {
    await enterHall();
    // The jump from 1 to 3 gains two levels at once, so the rewards of levels 2 and 3 are due
    // together.
    hub.vipManager.setLevelUp(1, 3);
  },
  firstVipLevel: async () => {
    await enterHall();
    // `UiVipLevelUpNew` shows an old badge only if the previous level is at least 0. With -1, it
    // starts directly with the new badge.
    hub.vipManager.setLevelUp(-1, 0);
  },
  highVipLevel: async () => {
    await enterHall();
    // Level 11 borrows the data of level 4; only its number differs.
    D.vipGrow[11] = { ...D.vipGrow[4]!, vipLevel: 11 };
    hub.vipManager.setLevelUp(9, 11);
  },
  uiviplevelup: async () => {
    await enterHall();
    const form = await openForm('uiviplevelup');
    (form as FormOf<'uiviplevelup'>).setData(1, 2);
  },
  uiSecondCoinTips: async () => {
    await enterHall();
    showAndSetUp('uiSecondCoinTips', (tip) => {
      tip.setMessage(`运气不好？换个玩法转转运吧\n来<color=${JADE[2]}>【血战到底】</c>试试`);
      tip.setBtnText('立即前往', '确认退出');
    });
  },
};
