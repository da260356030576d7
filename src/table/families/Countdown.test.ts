import { expect, test, vi } from 'vitest';
import { useClock, VirtualClock } from '../../engine/clock.ts';
import { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Countdown } from './Countdown.ts';

test.each([0, 2500])('nobody chooses for who has left the table, gone after %i ms', async (ms) => {
  const time = useClock(new VirtualClock());
  const node = new Node('time');
  const choose = vi.fn();
  new Countdown(node.addComponent(Label)).start(3, choose);
  await time.pass(ms);
  node.destroy();
  await time.pass(5000);
  expect(choose).not.toHaveBeenCalled();
});
