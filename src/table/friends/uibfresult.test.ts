/*
 * Opens the result window twice for a room with three players and an empty seat, first as the
 * player at site 0 and then as an onlooker, and compares how many of its nodes are active.
 */
import { expect, test } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import '../../ui/common/forms.ts';
import { createUiServices } from '../../ui/uiServices.ts';
import '../forms.ts';

test('the result of a friend room leaves out empty seats and doesn’t show an account level to onlookers', async () => {
  Object.assign(hub, createUiServices(), {
    userManager: { getUserBaseInfo: async () => ({ name: '', head: '' }), getLocalUserData: () => ({}) },
  });

  const time = setClock(new VirtualClock());
  const stop = app.run();
  const form = (await hub.uiManager.getUiFrmPromise('uibfresult'))!;
  // The id 0 marks the empty seat, so only three of the four cards may be visible.
  const players = [7, 8, 9, 0].map((user_id) => ({ user_id, score: 0 }));
  const exp = players.map(() => ({ account_exp: 0, final_account_exp: 5, account_exp_week_limit: false }));
  const room = { jushu: 4, max_jushu: 4, bf_pwd: 123456, end_time: 0, rule: [], game_id: 1066, owner_id: 7 };
  const countVisible = () =>
    [form.players, form.result].map(({ children }) => children.filter(({ active }) => active).length);

  setSession({ mySite: 0 });
  form.show({ ...room, players, exp });
  form.showResult();
  await time.pass(100);

  const [seats, parts] = countVisible();
  expect(seats).toBe(3);
  setSession({ mySite: -1 });
  form.show({ ...room, players, exp });
  form.showResult();
  // The four missing parts are the experience bar and its three labels, which `showResult` hides
  // because `exp[-1]` doesn't exist.
  expect(countVisible()).toEqual([3, parts! - 4]);
  stop();
});
