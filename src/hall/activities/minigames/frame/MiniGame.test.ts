/*
 * Tests the course of a move in `MiniGame` with a minimal game, a fake server and a virtual clock.
 * `TestGame` records the lit cells, `popups` the prizes and `hall` the requests and toasts, so
 * each test can advance the time to a point within a move and compare all of them. The variables
 * below are set up afresh before every test.
 */
import { beforeEach, expect, test } from 'vitest';
import { FakeHall } from '../../../../../testing/fakeHall.ts';
import { eventMananger } from '../../../../core/events/EventMananger.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { app } from '../../../../engine/app.ts';
import { bundle } from '../../../../engine/assets/bundles.ts';
import { setClock, VirtualClock } from '../../../../engine/clock.ts';
import { hub } from '../../../../hub.ts';
import { activityService } from '../../../../services/activity/activityService.ts';
import type { WindowName } from '../../../../ui/forms/Forms.ts';
import { registerForms } from '../../../../ui/forms/UI_CONFIG.ts';
import { group, text } from '../../../../ui/kit/elements/basic.ts';
import { createUiServices } from '../../../../ui/uiServices.ts';
import '../../../../ui/common/forms.ts';
import { activityWindow } from '../../base/activityWindow.ts';
import { miniGameFormOf } from './MiniGame.ts';
import { runLight } from './motions.ts';

const page = group({ size: [200, 100] }, { 'words@Label': text('') });

@activityWindow('test_minigame://TestGame', { title: '游戏' }, page)
class TestGame extends miniGameFormOf(page) {
  readonly lit: number[] = [];

  /**
   * `makeMove` is protected, so this public field lets the tests start a move.
   */
  move = () =>
    this.makeMove({
      send: () => this.requestPrize(),
      showResult: (_, isCurrent) =>
        runLight({
          cells: 4,
          from: 1,
          steps: 6,
          seconds: 2,
          lightUp: (cell) => this.lit.push(cell),
          isVisible: isCurrent,
        }),
      showPrize: ({ reward_new }) => hub.UiPropRewards.showProp({ props: reward_new! }),
    });

  protected override draw({ left }: { left: number }): void {
    this.words.text = `${left}`;
  }
}
bundle('test_minigame');
registerForms('test_minigame', { TestGame: {} } as object);

let time: VirtualClock;
let hall: FakeHall;
let left: number;
let popups: object[];

beforeEach(() => {
  // A new clock for each test. Time advances only through `time.pass`, so an animation can be
  // stopped at an exact moment.
  time = setClock(new VirtualClock());
  left = 5;
  popups = [];

  const detail = () => ({ ret: 1, act_id: 1, act_type: 1, act_data: JSON.stringify({ left }) });
  hall = new FakeHall({
    getActivityDetail: detail,
    // The response carries the lowered `left` in `act_data`, so the form can draw the new state
    // without fetching it. The first claim turns 5 into 4, and the prize shows the same number.
    claimActivityReward: () => {
      left--;
      return { ...detail(), reward_new: [{ prop_id: 2, prop_num: left }] };
    },
  });

  const activityManager = { clearDetailCache: () => {} };
  Object.assign(hub, createUiServices(), { activityService, activityManager });
  hub.userManager = { getMyHallUserInfo: async () => ({}) } as never;
  hub.userBagManager = { on_bag_prop_refresh: async () => {} } as never;
  hub.redPointHelper = { setActValChange: () => {} } as never;
  hub.UiPropRewards = { showProp: ({ props }: { props: object[] }) => popups.push(...props) } as never;
  hub.UiToast = { showToast: (message: string) => hall.toasts.push(message) } as never;
  const stop = app.run();

  // Vitest runs a function returned from `beforeEach` as the cleanup after the test.
  return () => {
    stop();
    app.scene.canvas.removeChildren();
  };
});

async function open(): Promise<TestGame> {
  const form = (await hub.uiManager.getUiFrmPromise('TestGame' as WindowName)) as unknown as TestGame;
  form.show({ act_id: 1 });
  // Gives the details time to arrive and be drawn, because a move does nothing before that.
  await time.pass(100);
  return form;
}

const moves = () => hall.sent.filter(({ request }) => request === 'claimActivityReward').length;

test('a small game ignores a second tap during a move, keeps its window open, and ends the move with the prize and the newest details', async () => {
  const form = await open();
  void form.move();
  await time.pass(600);
  void form.move();
  form.leave();
  // 600 ms into an animation of 2 seconds, the server has already counted down to 4, but the
  // window still shows 5 and no prize.
  expect([form.node.active, moves(), form.words.text, popups]).toEqual([true, 1, '5', []]);
  await time.pass(2000);
  // Cell (1 + step) % 4 for the steps 0 to 6. The starting cell counts as well, so six steps light
  // seven cells.
  expect(form.lit).toEqual([1, 2, 3, 0, 1, 2, 3]);
  expect([form.words.text, form.isBusy, popups]).toEqual(['4', false, [{ prop_id: 2, prop_num: 4 }]]);
  form.leave();
  expect(form.node.active).toBe(false);
});

test('if the window of a small game is hidden during a move, the prize is given at once and another move is possible after reopening', async () => {
  const form = await open();
  void form.move();
  await time.pass(600);
  // Hiding ends the wait for the animation, so the prize no longer depends on the remaining time.
  form.hide();
  await time.pass(1);

  // Reopening must not revive the old animation, so the number of lit cells has to stay the same
  // from here on.
  const { length } = form.lit;
  expect(popups).toHaveLength(1);
  await open();
  await time.pass(3000);
  expect([form.lit.length, form.words.text, popups.length]).toEqual([length, '4', 1]);
  void form.move();
  await time.pass(3000);
  expect([moves(), popups.length, form.words.text]).toEqual([2, 2, '3']);
});

test('a move in a small game that gets no response shows an error and is never sent again', async () => {
  const form = await open();
  hall.replies.claimActivityReward = () => ({ ret: 0, __retErr: 1 });
  void form.move();
  await time.pass(100);
  expect([moves(), form.isBusy, popups.length, hall.toasts.length]).toEqual([1, false, 0, 1]);
});

test('while the new state after a move in a small game is still loading, the hall shows the prize and the window can be closed', async () => {
  const locks: boolean[] = [];
  eventMananger.AddListener(EventName.on_lock_coin_refresh, (isLocked) => locks.push(isLocked));

  const form = await open();
  // Without `act_data` in this response, the game has to fetch its new state, and the next line
  // leaves that request without a reply.
  hall.replies.claimActivityReward = () => ({ ret: 1, reward_new: [{ prop_id: 2, prop_num: 1 }] });
  hall.replies.getActivityDetail = undefined;
  void form.move();
  await time.pass(3000);
  expect(popups).toHaveLength(1);
  // The balances are released once the result has been shown, not when the new state arrives.
  expect(locks).toEqual([true, false]);
  // The move is still running here, but leaving is only blocked until its result and prize have
  // been shown.
  form.leave();
  expect(form.node.active).toBe(false);
});
