/*
 * Checks how using an item from the bag behaves when two taps overlap, when the server refuses or
 * the connection drops, and when an entry lacks its window parameter. Each test creates a
 * `FakeHall` and then compares its `toasts` with the expected messages.
 */
import { expect, test } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { D } from '../../../core/config/D.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { setSession } from '../../../demo/setSession.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import { UserBagManager } from '../../../services/player/UserBagManager.ts';
import { useItem } from './useItem.ts';

/**
 * The session ends before the reply is returned, so even `ret: 1` must not be reported as a
 * success.
 */
const dropConnection = () => {
  setSession({ loginState: false });
  eventMananger.sendEvent(EventName.on_net_disconnect, 1);
  return { ret: 1 };
};

test.each<[string, () => object, string[]]>([
  ['a double tap uses an item only once, and the success is reported', () => ({ ret: 1 }), ['使用成功']],
  [
    'a double tap sends only one request to use an item, and the reason for its refusal isn’t covered by another message',
    () => ({ ret: 0 }),
    ['您的数据迷路了，赶快重新试试吧~'],
  ],
  [
    'if the connection is lost while an item is used, the outcome is reported as unknown',
    dropConnection,
    ['网络异常，结果未知，请以最新的余额和背包为准'],
  ],
])('%s', async (_, reply, words) => {
  setClock(new VirtualClock());
  const hall = new FakeHall({ useItems: reply });
  hub.userBagManager = new UserBagManager();
  // Effect 7 is `GET_CONTENT`, which uses up one piece even though `num` is 3.
  const use = () => useItem({ item_id: 921, num: 3 } as never, { effectType: 7 } as never);
  // Both calls start before a reply has arrived, so the second is ignored and one toast is
  // expected, not two.
  await Promise.all([use(), use()]);
  expect(hall.toasts).toEqual(words);
});

test('an item whose number has changed still opens its window, although the push message didn’t name the window', async () => {
  setClock(new VirtualClock());
  const hall = new FakeHall();
  // The entry below has no `effect_parameter`, so the effect falls back to 9 from this row.
  D.itemList = { 925: { effectParameter: 9 } } as never;
  D.systemUI = { 9: { uiName: 'toAct', args: { act_id: 5 } } };

  const opened: unknown[] = [];
  const stopListening = eventMananger.AddListener(EventName.on_navToAct, (target) => opened.push(target));
  await useItem({ item_id: 925, num: 2, expire_time: 0 }, { effectType: 1 } as never);
  stopListening();
  expect([opened, hall.toasts]).toEqual([[{ act_id: 5 }], []]);
});
