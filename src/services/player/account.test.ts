import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { RequestName } from '../../core/wire/hallMessages.ts';
import { setSession } from '../../demo/setSession.ts';
import { flushPromises, setClock, VirtualClock } from '../../engine/clock.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { AccountManager } from './AccountManager.ts';
import { GuideHelper } from './GuideHelper.ts';

let time: VirtualClock;
let hall: FakeHall;
beforeEach(() => {
  time = setClock(new VirtualClock());
  hall = new FakeHall();
});

describe('account level', () => {
  let account: AccountManager;
  const tips = (level: number, tips_type?: number) => ({ level, tips_type });

  beforeEach(() => {
    D.accountLevel = { 2: tips(2, 2), 3: tips(3, 1), 4: tips(4) };
    account = new AccountManager();
  });

  test.each([
    [undefined, 3],
    [[], 3],
    [[9], 3],
    [[2], 2],
    [[2, 3], 1],
    [[4], 1],
  ])(
    'if the rewards of the account levels %o can be claimed, the hint about them has size %d (1 big, 2 small, 3 none)',
    async (can_recv_lv, hint) => {
      hall.replies.getClaimableLevels = { ret: 1, err_id: 0, can_recv_lv };
      await account.getFreeCanGet();
      expect(account.canGetFreeRward()).toBe(hint);
    },
  );

  test('claimed account levels disappear at once and their rewards are added up by item; a refused request changes nothing', async () => {
    const shown: unknown[] = [];
    const ownedSkin = { prop_id: 20002, prop_num: 1, replacement: { prop_id: 2, prop_num: 1000 } };
    Object.assign(hub, { UiPropRewards: { showProp: (data: object) => shown.push(data) } });
    hall.replies.getClaimableLevels = { ret: 1, err_id: 0, can_recv_lv: [2, 3, 4] };
    await account.getFreeCanGet();
    hall.replies.getClaimableLevels = { ret: 0, err_id: 1 };
    hall.replies.claimLevelRewards = ({ levels }) => ({
      ret: 1,
      err_id: 0,
      reward: [...levels.map((level: number) => ({ prop_id: 1, prop_num: level })), ownedSkin],
    });

    expect(await account.getFreeCanGet()).toBeNull();
    await account.getFreeReward([3, 4]);
    expect([...account.canRecvObj]).toEqual([2]);
    expect(shown).toEqual([{ props: [{ prop_id: 1, prop_num: 7 }, ownedSkin] }]);
  });

  test('players are told why the reward of an account level was refused', async () => {
    D.errorCode = { 5: { type: 1, errorInfo: '没有可领取的等级奖励' } };
    hall.replies.getClaimableLevels = { ret: 1, err_id: 0, can_recv_lv: [] };
    hall.replies.claimLevelRewards = { ret: 0, err_id: 5 };

    expect(await account.getFreeReward([3])).toBeNull();
    expect(hall.toasts).toEqual(['没有可领取的等级奖励']);
  });

  test.each([
    ['payments are available in a browser, even on iOS', { native: false }, '', undefined, 1, 0],
    [
      'payments are blocked in the iOS app if the player is in a city where they aren’t allowed',
      { native: true },
      '成都',
      undefined,
      0,
      0,
    ],
    [
      'the server decides whether payments are available in the iOS app if the player’s city is unknown',
      { native: true },
      undefined,
      { ret: 1, err_id: 0, is_open: 1 },
      1,
      1,
    ],
    [
      'payments are available in the iOS app if the server allows them',
      { native: true },
      '武汉',
      { ret: 1, err_id: 0, is_open: 1 },
      1,
      1,
    ],
    [
      'whether payments are available in the iOS app stays unknown if the server refuses the request',
      { native: true },
      '武汉',
      { ret: 0 },
      -1,
      1,
    ],
  ])('%s', async (_, platform, city, reply, canCharge, requests) => {
    const originalEnv = { ...env };
    Object.assign(env, { os: 'ios', ...platform });
    Object.assign(hub, { httpHelper: { ipData: { city } } });
    D.Client_Config = { 8: { globalString: '重庆,成都,' } };
    hall.replies.isTopUpOpen = reply;

    let events = 0;
    const listener = () => events++;

    eventMananger.AddListener(EventName.on_get_can_charge_done, listener);
    await account.getCanCharge();
    eventMananger.RemoveListener(EventName.on_get_can_charge_done, listener);
    Object.assign(env, originalEnv);
    expect([account.canCharge, hall.sent.length, events]).toEqual([canCharge, requests, 1]);
  });
});

describe('promotion code', () => {
  const CODE = { exchange_code: 'abc', expired: 2_000_000_000 };
  let guide: GuideHelper;
  let stop: () => void;
  /** Requests the promotion code if necessary. The client does the same whenever it sends a keepalive message. */
  const tick = async () => {
    globalData.updateExchangeCode();
    await flushPromises();
    time.advance(1000);
  };

  beforeEach(() => {
    setSession({ exchangeCodeActived: true });
    guide = new GuideHelper();
    hub.guidehelper = guide;
    stop = guide.wake();
  });

  afterEach(() => {
    stop();
    setSession({ exchangeCodeActived: false, currExchangeData: null });
  });

  test.each<[string, object, boolean, RequestName[]]>([
    [
      'the client doesn’t request a promotion code again if the player has none',
      { ret: 0, err_id: 1021004 },
      false,
      ['getPromotionCode'],
    ],
    [
      'the client doesn’t request a promotion code again while it is valid',
      { ret: 1, data: JSON.stringify(CODE) },
      true,
      ['getPromotionCode', 'requestSupplies'],
    ],
    [
      'the client requests a new promotion code from the server once the old one has expired',
      { ret: 1, data: JSON.stringify({ ...CODE, expired: 1 }) },
      true,
      ['getPromotionCode', 'requestSupplies', 'getPromotionCode', 'requestSupplies'],
    ],
    [
      'the client requests the promotion code from the server again if the response was unreadable',
      { ret: 1, data: '{' },
      false,
      ['getPromotionCode', 'getPromotionCode'],
    ],
  ])('%s', async (_, reply, isKnown, requests) => {
    hall.replies.getPromotionCode = reply;
    await tick();
    await tick();
    expect(globalData.hasExchangeCode).toBe(isKnown);
    expect(hall.sent.map(({ request }) => request)).toEqual(requests);
  });

  test('the hall is notified when the promotion code has expired and the player gets no new one', async () => {
    const codeStates: boolean[] = [];
    const listener = () => codeStates.push(globalData.hasExchangeCode);

    eventMananger.AddListener('update_Teaching', listener);
    hall.replies.getPromotionCode = { ret: 1, data: JSON.stringify({ ...CODE, expired: 1 }) };
    await tick();

    hall.replies.getPromotionCode = { ret: 0, err_id: 1021004 };
    await tick();
    eventMananger.RemoveListener('update_Teaching', listener);
    expect(codeStates).toEqual([true, false]);
  });

  test('the client sends only one request for the promotion code at a time, and a new one after switching accounts', async () => {
    await tick();
    await tick();
    expect(hall.sent).toHaveLength(1);

    eventMananger.sendEvent(EventName.on_net_disconnect, 1);
    await flushPromises();
    hall.replies.getPromotionCode = { ret: 0, err_id: 1021004 };
    await tick();
    eventMananger.sendEvent(EventName.on_account_change, 1, 2);
    await tick();
    expect(hall.sent).toHaveLength(3);
  });
});
