/*
 * Drags the card far past a corner of a 1280 × 720 screen with a simulated finger, then hides and
 * shows it again, to check both the limits in `moveTo` and that the position survives reopening.
 */
import { expect, test } from 'vitest';
import { down, move, up } from '../../../testing/fakeFinger.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { createUiServices } from '../../ui/uiServices.ts';
import '../../ui/common/forms.ts';
import '../forms.ts';

test('the card with a streamer’s code can be dragged, but not off the screen, and keeps its position when reopened', async () => {
  const time = setClock(new VirtualClock());
  const userManager = { getLocalUserData: () => ({ name: '清风', gold_bean: 5000 }) };
  Object.assign(hub, createUiServices(), { userManager });

  const stop = app.run();
  // This must be set before the card is shown, because `showCode` returns early without a record
  // and leaves the labels empty.
  globalData.currExchangeData = { exchange_code: '123456', expired: 0 } as never;

  const opened = hub.uiManager.getUiFrmPromise('uihalllive');
  await time.pass(1000);

  const form = (await opened)!;
  form.show();
  await time.pass(500);

  const { bg_root: card } = form;
  const { x, y } = card.worldPosition;

  down(x, y);
  move(x + 5000, y - 5000);
  up(x + 5000, y - 5000);

  const { width, height } = transformOf(card);
  // The card measures 132 × 90, so its center stops at x = (1280 - 132) / 2 = 574 and y = (90 -
  // 720) / 2 = -315.
  expect([card.x, card.y]).toEqual([(1280 - width) / 2, (height - 720) / 2]);
  form.hide();
  form.show();
  await time.pass(500);
  // Only x is checked again, because the layout aligns the card by its left edge, which would
  // affect x if dragging hadn't turned alignment off.
  expect(card.x).toBe((1280 - width) / 2);
  stop();
});
