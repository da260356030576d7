/*
 * Pushes changes of the bag through a fake hall and reads what the phone credit window shows after
 * each. The window follows the bag by events alone, with no charge made.
 */
import { expect, test } from 'vitest';
import { FakeHall } from '../../../../testing/fakeHall.ts';
import { D } from '../../../core/config/D.ts';
import { Hall } from '../../../core/wire/hallMessages.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import { UserBagManager } from '../../../services/player/UserBagManager.ts';
import '../../../ui/common/forms.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import './forms.ts';

const VOUCHER = 7;

test('the window for phone credit shows how many vouchers are left and closes when there are none', async () => {
  setClock(new VirtualClock());

  const stop = app.run();
  const hall = new FakeHall();
  // Each voucher is worth 10 yuan, so two of them must give 20元 in the text.
  D.itemList = { [VOUCHER]: { itemId: VOUCHER, itemName: '话费券', itemType: 1, effectParameter: 10 } };

  const userBagManager = new UserBagManager();
  Object.assign(hub, createUiServices(), { userBagManager });

  // Has to come before the first push, so that the manager receives it.
  const stopListening = userBagManager.wake();
  const form = (await hub.uiManager.getUiFrmPromise('UiPhoneCharge'))!;
  const infoAfterChange = (num: number) => {
    hall.push(Hall.bagChanged, { data: [{ item_id: VOUCHER, num, expire_time: 0 }] });
    return form.node.active && form.info.text;
  };

  // The player needs a voucher before the window opens. The result is ignored, because the window
  // isn't active yet.
  infoAfterChange(1);
  form.show(VOUCHER);
  // The pushes run in order: two vouchers update the text, then zero closes the window, which
  // gives `false`.
  expect([infoAfterChange(2), infoAfterChange(0)]).toEqual(['*共充值20元（话费券x2）', false]);
  stopListening();
  stop();
  app.scene.canvas.removeChildren();
});
