/*
 * Drives the whole client, including the real cashier window, through a canceled payment, a
 * payment whose response is lost, and a repeated purchase. Taps go through the click listeners of
 * the window's nodes, and the checks read the messages shown to the player.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { env } from '../../../engine/env.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';

const TOP_UP = 103;
const client = new WholeClient();
const cashier = () => hub.uiManager.get_loaded_ui('UiTestCashier')!;
const tap = (node: Node) => node.component(UIEventListener)!.click();

beforeAll(async () => {
  await client.start();
  env.browser = true;
});
afterAll(() => {
  env.browser = false;
  return client.stop();
});

test('canceling a payment whose response was lost reports an unknown result, and paying again needs confirmation until the goods arrive', async () => {
  const openCashier = async () => {
    void hub.shopManager.buy(TOP_UP);
    await client.seen('UiTestCashier');
    await client.time.pass(4000);
  };

  await openCashier();
  tap(cashier().btn_cancel);
  await client.time.pass(1000);
  expect(client.read.at(-1)).toBe('支付已取消');

  await openCashier();

  // Answers one request with null without sending it, so the server doesn't know of the payment
  // yet.
  const request = vi.spyOn(hub.httpHelper, 'request').mockResolvedValueOnce(null);
  tap(cashier().btn_pay);
  await client.time.pass(1000);

  // Keeps the arguments of the lost request, so that the very same payment can be sent later.
  const [payment] = request.mock.calls;
  request.mockRestore();
  tap(cashier().btn_cancel);
  await client.time.pass(1000);
  expect(client.read.at(-1)).toBe('网络异常，支付结果未知');

  void hub.shopManager.buy(TOP_UP);
  await client.seen('UiHallTip');
  expect(hub.uiManager.get_loaded_ui('UiHallTip')!.lbmsg.text).toContain('上一笔订单仍在处理');

  // The first payment reaches the server after all.
  void hub.httpHelper.request(...payment!);
  // Nobody taps the question: it has to close by itself once the payment has gone through.
  await client.until('the end of the question', () => !hub.uiManager.getUIVisible('UiHallTip'));
});
