/*
 * Runs `Countdown` on a virtual clock to check when it calls `choose`: not once its label is
 * destroyed, and without any wait when auto-play is reported during the countdown.
 */
import { expect, test, vi } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import type { mjClientBase } from '../client/mjClientBase.ts';
import { updateAutoPlay } from '../client/turns.ts';
import { Countdown } from './Countdown.ts';

test.each([0, 2500])('a countdown makes no choice for a player who has left the table after %i ms', async (ms) => {
  const time = setClock(new VirtualClock());
  const node = new Node('time');
  const choose = vi.fn();

  new Countdown(node.addComponent(Label)).start(3, choose);
  await time.pass(ms);
  node.destroy();
  // The countdown takes 3 seconds, so these 5000 ms go past its end in both cases.
  await time.pass(5000);
  expect(choose).not.toHaveBeenCalled();
});

test('auto-play chooses at once, even if the server reports it only after asking for the choice', () => {
  setClock(new VirtualClock());
  setSession({ mySite: 0 });
  hub.uiManager = { get_loaded_ui: () => null, getUiFrm: () => {} } as never;

  // `isServerTimed` is absent and counts as false, so the client chooses by itself, after 12 - 1 =
  // 11 seconds at the latest.
  const client = { data: { trusteeshipState: false, takeThinkTime: () => 12 } } as mjClientBase;
  const choose = vi.fn();

  new Countdown(new Node('time').addComponent(Label)).startFor(client, choose, () => {});
  // The clock isn't advanced here, so the choice can't come from the time running out.
  updateAutoPlay(client, { playerArr: [{ status: 1 }] } as never);
  expect(choose).toHaveBeenCalledOnce();
});
