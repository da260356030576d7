/*
 * Checks that a bar which is shown again starts with the amount stored in `stamina`, not with the
 * text it had when it was hidden.
 */
import { expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { app } from '../../engine/app.ts';
import { flushPromises, setClock, VirtualClock } from '../../engine/clock.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { stamina } from './stamina.ts';
import { staminaBar } from './staminaBar.ts';

test('a bar that was hidden while a game was paid for doesn’t first show the old stamina', async () => {
  setClock(new VirtualClock());
  const reply = { ret: 1, energy_num: 60, add_energy_time: 0 };
  new FakeHall({ getStamina: () => reply });
  Object.assign(hub, { userManager: { getLocalUserData: () => ({ holy_bean: 0 }) } });
  const bar = buildNode(staminaBar(), 'bar', app.scene.canvas);
  await flushPromises();
  const shownAmount = () => bar.find('stamina@/num')!.component(Label)!.text;
  expect(shownAmount()).toBe('60');

  bar.active = false;
  // The fake hall returns this same object each time, so the next reply carries 56.
  reply.energy_num = 56;
  await stamina.pull();
  bar.active = true;
  // Promises aren't flushed here, so the 56 must come from the stored amount, not from a new
  // reply.
  expect(shownAmount()).toBe('56');
});
