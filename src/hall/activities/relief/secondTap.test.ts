/*
 * Checks that three quick taps on the button for free relief send a single claim and run the
 * callback once.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { WholeClient } from '../../../../testing/wholeClient.ts';
import { D } from '../../../core/config/D.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';

const client = new WholeClient();
const { time, hall } = client;

beforeAll(() => client.start());
afterAll(() => client.stop());

test('tapping again while relief coins are being claimed doesn’t use up the next claim of the day', async () => {
  const { claimBattleRelief: claim } = hall.handlers;
  let claims = 0;

  // Counts the claims and delays each reply, so that the later taps arrive while the first claim
  // is still pending.
  hall.handlers.claimBattleRelief = async (call) => {
    claims++;
    await time.pass(2000);
    return claim!(call);
  };
  D.Client_Config[35]!.globalArry = [1000, 0];

  const form = (await hub.uiManager.getUiFrmPromise('uiActSubsidy_bgbjg'))!;
  let callbacks = 0;

  form.show({ take_subsidies_num: 0, total_subsidies_num: 3 });
  // Has to follow `show`, because reloading the window clears the callback.
  form.setGetCB(() => callbacks++);

  for (let i = 0; i < 3; i++) {
    form.buy.component(UIEventListener)!.click();
    await time.pass(700);
  }

  await client.until('the end', () => !form.node.active);
  expect([claims, callbacks]).toEqual([1, 1]);
});
