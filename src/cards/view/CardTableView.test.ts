/*
 * Checks the queue behind afterEffects with a virtual clock and a stubbed client and effects, so
 * the table is never opened.
 */
import { expect, test } from 'vitest';
import { clock, setClock, VirtualClock } from '../../engine/clock.ts';
import { CardTableView } from './CardTableView.ts';

test('announcements wait for each other, and appear in the order in which they are due', async () => {
  const time = setClock(new VirtualClock());
  const view = new CardTableView();
  const effects = { isBusy: true };
  const later = (seconds: number, run: () => void) => clock.after(1000 * seconds, run);
  Object.assign(view, { client: { later }, effects });

  const shown: string[] = [];
  const announce = (name: string) => () => {
    shown.push(name);
    effects.isBusy = true;
  };
  view.afterEffects(2.7, announce('coins'));
  view.afterEffects(0.8, announce('result'));
  view.afterEffects(1, announce('spring'));

  const shownAfterEach: string[][] = [];
  for (let ended = 0; ended < 3; ended++) {
    // Three seconds outlast the longest delay, 2.7, so all three announcements are due and retry
    // every 0.1 seconds. Once the table is free, the first to run makes it busy again, which holds
    // back the rest.
    await time.pass(3000);
    effects.isBusy = false;
    await time.pass(200);
    shownAfterEach.push([...shown]);
  }
  expect(shownAfterEach).toEqual([['result'], ['result', 'spring'], ['result', 'spring', 'coins']]);
});
