import { expect, test } from 'vitest';
import { VirtualClock } from './clock.ts';

test('runs what falls due in the order of its time', () => {
  const time = new VirtualClock(0);
  const runs: string[] = [];
  time.after(30, () => runs.push(`after ${time.now()}`));
  time.every(20, () => runs.push(`every ${time.now()}`));
  const stop = time.every(10, () => runs.push(`stopped ${time.now()}`));
  time.after(10, stop);
  time.advance(45);
  expect(runs).toEqual(['stopped 10', 'every 20', 'after 30', 'every 40']);
  expect(time.now()).toBe(45);
});

test('frames carry the seconds since the last one', () => {
  const time = new VirtualClock(0);
  const seconds: number[] = [];
  const stop = time.frames((dt) => {
    seconds.push(dt);
    time.frameRate = 20;
    if (seconds.length === 3) stop();
  });
  time.frameRate = 20;
  time.advance(1000);
  expect(seconds.map((dt) => dt.toFixed(3))).toEqual(['0.017', '0.050', '0.050']);
});

test('promises go on between two steps', async () => {
  const time = new VirtualClock(0);
  const wait = (ms: number) => new Promise<void>((done) => time.after(ms, done));
  const seen: number[] = [];
  const walk = async () => {
    for (let i = 0; i < 3; i++) {
      await wait(100);
      seen.push(time.now());
    }
  };
  void walk();
  await time.pass(300);
  expect(seen).toEqual([100, 200, 300]);
});
