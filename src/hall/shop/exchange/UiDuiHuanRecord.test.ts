/*
 * Feeds the record window an exchange that has only a `prize_id` and checks that the missing
 * fields give empty labels.
 */
import { expect, test } from 'vitest';
import { D } from '../../../core/config/D.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { hub } from '../../../hub.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import './forms.ts';

test('an exchange of which the server only names the prize is listed without a time and a state', async () => {
  const time = setClock(new VirtualClock());
  const stop = app.run();
  // The prize must be in the config, because the window leaves out exchanges whose prize it
  // doesn't know.
  D.awardList = { 7: { prize_id: 7, prize_name: '雨伞', prize_icon: 'art://prize-umbrella' } as never };

  const request = async () => ({ status: 0, data: [{ prize_id: 7 }] });
  Object.assign(hub, createUiServices(), { httpHelper: { getForm: () => ({}), request } });
  const form = (await hub.uiManager.getUiFrmPromise('UiDuiHuanRecord'))!;
  form.show();
  await time.pass(1000);

  const labels = form.records.node.componentsBelow(Label).filter(({ node }) => node.activeInTree);
  // The labels are name, time and state. The missing `num` counts as 1, so the name has no "x1"
  // after it.
  expect(labels.map(({ text }) => text)).toEqual(['雨伞', '', '']);

  stop();
  app.scene.canvas.removeChildren();
});
