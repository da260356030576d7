/*
 * Simulates payments whose response is refused, lost or still pending, and checks what useUp,
 * usesLeft and payEntry make of them. Each test installs a fake bag or stamina amount, attempts a
 * use, and then changes the amount by hand to play the server's part. The amount stored before a
 * request outlives a lost response, so the bag tests use different prop IDs to keep leftovers
 * apart.
 */
import { expect, test, vi } from 'vitest';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { payEntry } from './payEntry.ts';
import { STAMINA } from './propIds.ts';
import { stamina } from './stamina.ts';
import { usesLeft, useUp } from './useUp.ts';

test.each([
  ['if the server has taken a prop but its response is lost, the next use of this prop isn’t charged again', 2, 2],
  ['if the request to use a prop is lost before the server takes the prop, the next use is charged', 3, 3],
])('%s', async (_, remaining, payments) => {
  const bag = {
    isBagLoaded: true,
    count: 3,
    // Reads the count at call time, so that a later assignment to bag.count acts like an update of
    // the bag.
    getValidItemCountById: () => bag.count,
    useUp: vi.fn(async () => ({ ret: 1 })),
  };
  Object.assign(hub, { userBagManager: bag });

  const use = () => useUp({ prop_id: 7, prop_num: 1 });
  bag.useUp.mockResolvedValueOnce(null as never);
  expect(await use()).toBe(false);
  bag.count = remaining;
  // Both cases give 3: with 2 props left, 2 + 1 <= 3 adds one paid use; with 3 left, 3 + 1 exceeds
  // the stored 3 and nothing is added.
  expect(usesLeft(7)).toBe(3);
  expect([await use(), await use()]).toEqual([true, true]);
  expect(bag.useUp).toHaveBeenCalledTimes(payments);
});

test('if the server refuses to take a prop, the next use doesn’t count as paid, even if the player has fewer props by then', async () => {
  const bag = { isBagLoaded: true, count: 1, getValidItemCountById: () => bag.count, useUp: async () => ({ ret: 0 }) };
  Object.assign(hub, { userBagManager: bag, UiToast: { showToast: () => {} } });
  expect(await useUp({ prop_id: 6, prop_num: 1 })).toBe(false);
  // A refusal is also a response, so the stored 1 is gone. Otherwise 0 + 1 <= 1 would count as
  // paid.
  bag.count = 0;
  expect(usesLeft(6)).toBe(0);
});

test('if the server has taken the player’s last prop but its response is lost, the prop can still be used once', async () => {
  const bag = { isBagLoaded: true, count: 1, getValidItemCountById: () => bag.count, useUp: async () => null };
  Object.assign(hub, { userBagManager: bag });
  const use = () => useUp({ prop_id: 8, prop_num: 1 });
  await use();
  bag.count = 0;
  // The elements are evaluated in order: the paid use is counted, then consumed together with the
  // stored amount, then missing.
  expect([usesLeft(8), await use(), usesLeft(8)]).toEqual([1, true, 0]);
});

test('while the bag is still loading, an unconfirmed use of a prop doesn’t count as paid', async () => {
  const bag = { isBagLoaded: true, count: 3, getValidItemCountById: () => bag.count, useUp: async () => null };
  Object.assign(hub, { userBagManager: bag });
  await useUp({ prop_id: 10, prop_num: 1 });
  // With 3 stored, an empty bag would satisfy 0 + 1 <= 3; only isBagLoaded prevents that.
  Object.assign(bag, { isBagLoaded: false, count: 0 });
  expect(usesLeft(10)).toBe(0);
});

test('if the page is reloaded before the server confirms that it has taken a prop, that prop can still be used', async () => {
  const bag = {
    isBagLoaded: true,
    count: 2,
    getValidItemCountById: () => bag.count,
    useUp: () => new Promise(() => {}),
  };
  Object.assign(hub, { userBagManager: bag });
  // Not awaited, because it never settles. The amount 2 is stored synchronously, before the count
  // drops.
  void useUp({ prop_id: 9, prop_num: 1 });
  bag.count = 1;
  vi.resetModules();
  // The re-imported modules start with fresh state, so they need the old storage, which survives a
  // reload, and the bag again.
  (await import('../../engine/storage.ts')).setStorage(storage);
  Object.assign((await import('../../hub.ts')).hub, { userBagManager: bag });
  expect((await import('./useUp.ts')).usesLeft(9)).toBe(2);
});

test('if the server has taken the stamina for a game but its response is lost, the next attempt fetches the current amount and isn’t charged again', async () => {
  const useUpSpy = vi.fn(async () => null);
  Object.assign(hub, { userBagManager: { useUp: useUpSpy } });
  stamina.amount = 58;
  vi.spyOn(stamina, 'pull').mockImplementation(async () => {
    stamina.amount = 56;
  });

  const play = () => useUp({ prop_id: STAMINA, prop_num: 2 });
  // The first attempt stores 58. The second pulls 56 first, and 56 + 2 <= 58 shows that the price
  // was taken.
  expect([await play(), await play()]).toEqual([false, true]);
  expect(useUpSpy).toHaveBeenCalledTimes(1);
});

test('if the server has taken a player’s last stamina but its response is lost, the player can start the game and isn’t asked to buy more', async () => {
  Object.assign(hub, {
    userBagManager: { useUp: async () => null },
    deskManager: { canEnter_c10ttl: (cost: number) => stamina.amount >= cost },
  });

  vi.spyOn(stamina, 'refresh').mockImplementation(() => {});
  // useUp pulls before a repeated attempt; doing nothing here keeps the amount that the test has
  // set.
  vi.spyOn(stamina, 'pull').mockImplementation(async () => {});

  const [offerMore, start] = [vi.fn(), vi.fn()];
  const level = { costId: STAMINA, costNum: 2 };
  const enter = () => payEntry({ level, propUse: (use) => useUp(use), offerMore, start });

  stamina.amount = 2;
  await enter();
  stamina.amount = 0;
  await enter();
  expect([start, offerMore].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);
  // The second attempt consumed the stored payment, so 0 stamina now leads to the offer.
  await enter();
  expect([start, offerMore].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
  // The table has no price for levels that are free.
  await payEntry({ level: { costId: STAMINA }, propUse: async () => false, offerMore, start });
  // The free level starts although propUse would return false.
  expect(start).toHaveBeenCalledTimes(2);
});
