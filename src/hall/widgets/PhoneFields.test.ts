/*
 * Taps the send button of the phone fields on a virtual clock and counts the requests that reach
 * `send`. The replaced `send` never answers by itself, so the test decides when a request fails.
 */
import { expect, test } from 'vitest';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { PhoneFields, phoneFields } from './PhoneFields.ts';

test('a verification code is requested only once, however often the player taps before the response', async () => {
  Object.assign(hub, { UiToast: { showToast() {} }, AudioHelper: {} });

  const time = setClock(new VirtualClock());
  const stop = app.run();
  const fields = buildNode(phoneFields({}), 'phone', app.scene.canvas).component(PhoneFields)!;
  await time.pass(100);

  const { editPhone, btnSend } = (fields as any).parts;
  // `sendCode` stops at an invalid number, before it calls `send`.
  editPhone.text = '13800138000';

  const requests: (() => void)[] = [];
  fields.send = (_tel, _sent, failed) => void requests.push(failed);

  const tap = async () => {
    UIEventListener.Get(btnSend).click();
    await time.pass(1000);
  };

  await tap();
  await tap();
  expect(requests.length).toBe(1);
  // Reports a failure, which clears `isSending` without starting the countdown, so the button
  // stays visible and the next tap requests again.
  requests[0]!();
  await tap();
  expect(requests.length).toBe(2);
  stop();
  app.scene.canvas.removeChildren();
});
