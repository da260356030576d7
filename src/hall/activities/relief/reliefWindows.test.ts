/*
 * Tests the relief windows in a whole client that is connected to a simulated hall. The three
 * tests share one client and one player, so balances, the config and the wrapped handler carry
 * over from one test to the next. The last two therefore set the balance they need first.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { addTaskCounts } from '../../../../localhall/handlers/tasks.ts';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { D } from '../../../core/config/D.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { sendTouch } from '../../../engine/touch/listenTouch.ts';
import { Touch } from '../../../engine/touch/Touch.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';

const client = new WholeClient();
const { time, hall } = client;

beforeAll(() => client.start());
afterAll(() => client.stop());

test('tapping again while relief coins are being claimed doesn’t use up the next claim of the day', async () => {
  const { claimBattleRelief: claim } = hall.handlers;
  let claims = 0;

  hall.handlers.claimBattleRelief = async (call) => {
    claims++;
    await time.pass(2000);
    return claim!(call);
  };
  // With 0 as the second number, the relief is free, so a tap claims at once without an
  // advertisement.
  D.Client_Config[35]!.globalArry = [1000, 0];

  const form = (await hub.uiManager.getUiFrmPromise('uiActSubsidy_bgbjg'))!;
  let callbacks = 0;

  form.show({ take_subsidies_num: 0, total_subsidies_num: 3 });
  form.setGetCB(() => callbacks++);

  // The taps come about 0, 700 and 1400 ms after the start, while the handler still holds the
  // first claim back for 2000 ms.
  for (let i = 0; i < 3; i++) {
    form.buy.component(UIEventListener)!.click();
    await time.pass(700);
  }

  await client.until('the end', () => !form.node.active);
  expect([claims, callbacks]).toEqual([1, 1]);
});

test('the red dot for relief coins disappears when a player who no longer needs them opens their page', async () => {
  const player = hall.players.find(globalData.myUid)!;
  const dotCount = () => hub.redPointHelper.actCount(1074);
  player.user.gold_bean = 100;
  addTaskCounts(hall, player, {});
  await client.until('the red dot', () => dotCount() === 1);

  // With this balance the relief is no longer needed, so the page finds nothing to claim and
  // `keepsRedDot` returns false.
  player.user.gold_bean = 10_000;
  void hub.activityManager.getActivityCenterList().then((lists) => {
    hub.uiManager.getUiFrm('UiActMain', (centre) => centre.show({ ...lists!, default_actid: 1074 }));
  });
  await client.until('the activity center', () => hub.uiManager.getUIVisible('UiActMain'));
  await time.pass(1500);
  expect(dotCount()).toBe(0);
});

test('a player who has chosen relief coins without an advertisement keeps this choice after a reconnect', async () => {
  hall.players.find(globalData.myUid)!.user.gold_bean = 100;
  const form = (await hub.uiManager.getUiFrmPromise('UiActSubsidy'))!;
  form.show({ act_id: 1074 });
  // The box has to be running before it is touched, which is only the case once the offer has been
  // drawn.
  await client.until('the offer', () => form.toggle_ad.isRunning);

  const { toggle_ad: box } = form;
  sendTouch(box.node, 'end', new Touch(0, box.node.worldPosition));
  client.line.cut();
  await time.pass(10_000);
  // The first two values show that the client is logged in again and the offer is still on screen.
  // Only then does the missing tick prove that the choice was kept.
  expect([globalData.loginState, box.isRunning, box.isChecked]).toEqual([true, true, false]);
});
