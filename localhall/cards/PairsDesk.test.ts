import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { localDesk } from '../../testing/localDesk.ts';

const time = setClock(new VirtualClock());

test.each([
  ['cards', 4124],
  ['tiles', 4143],
])('in the team game with %s, partners win or lose the same amount, and every hand ends', (_, gameId) => {
  for (let hand = 0; hand < 20; hand++) {
    let end: number[] | undefined;
    const settle = (scores: number[]) => {
      end = scores;
      return scores;
    };
    const desk = localDesk({ gameId, settle });
    desk.isBot = () => true;
    desk.beginHand();
    for (let second = 0; second < 2000 && !end; second++) time.advance(1000);
    const [one, two, three, four] = end!;
    expect([one! + two!, one, two]).toEqual([0, three, four]);
  }
});
