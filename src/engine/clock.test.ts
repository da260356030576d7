/*
 * Checks both clocks without waiting for real time. `advance` and `pass` drive the virtual clock.
 * For the real one, `performance.now` returns the variable `now`, and the stubbed
 * `requestAnimationFrame` keeps its callback in `draw`, so a test moves `now` and then calls
 * `draw` for one screen frame. The stubs must be in place before `frames` is called, which reads
 * the time and requests a frame at once.
 */
import { expect, test, vi } from 'vitest';
import { RealClock, VirtualClock } from './clock.ts';
import { env } from './env.ts';

test('a virtual clock runs timers in the order of their time', () => {
  const time = new VirtualClock(0);
  const runs: string[] = [];

  time.after(30, () => runs.push(`after ${time.now()}`));
  time.every(20, () => runs.push(`every ${time.now()}`));

  // Due at 10 like the timer that stops it, but set earlier, so it still runs once. By then it is
  // set again for 20, and `stop` cancels that run.
  const stop = time.every(10, () => runs.push(`stopped ${time.now()}`));
  time.after(10, stop);
  time.advance(45);
  expect(runs).toEqual(['stopped 10', 'every 20', 'after 30', 'every 40']);
  expect(time.now()).toBe(45);
});

test('frames receive the seconds since the previous frame', () => {
  const time = new VirtualClock(0);
  const seconds: number[] = [];
  const stop = time.frames((dt) => {
    seconds.push(dt);
    time.frameRate = 20;
    if (seconds.length === 3) stop();
  });

  // The first frame was already set for 1000 / 60 ms, so the new rate counts from the second one.
  time.frameRate = 20;
  time.advance(1000);
  expect(seconds.map((dt) => dt.toFixed(3))).toEqual(['0.017', '0.050', '0.050']);
});

test('frames keep up with the time on a slow device, and neither a slow frame nor a hidden page makes them jump', () => {
  let now = 0;
  let draw = () => {};

  vi.spyOn(performance, 'now').mockImplementation(() => now);
  vi.stubGlobal('requestAnimationFrame', (next: () => void) => {
    draw = next;
  });

  const seconds: number[] = [];
  new RealClock().frames((passed) => seconds.push(passed));

  /** Draws this many frames and returns the sum of the seconds that they were given. */
  const drawFrames = (pictures: number, ms: number) => {
    seconds.length = 0;
    for (let i = 0; i < pictures; i++) {
      now += ms;
      draw();
    }
    return seconds.reduce((sum, passed) => sum + passed, 0);
  };

  // A frame passes on a quarter of the difference and leaves the rest to later ones: the 400 ms
  // frame gives about 0.11 s, the 60 after it 1.29 s.
  expect(drawFrames(1, 400) + drawFrames(60, 1000 / 60)).toBeCloseTo(1.4, 2);
  expect(drawFrames(50, 300)).toBeGreaterThan(14);
  drawFrames(60, 1000 / 60);
  // The hour counts as one second, of which this frame passes on about 0.26 s. The next 60 frames
  // give about 1.74 s, their own second included.
  expect(drawFrames(1, 3_600_000)).toBeLessThan(0.3);
  expect(drawFrames(60, 1000 / 60)).toBeLessThan(2);
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test('a 120 Hz screen shows every frame for the same time, even if the browser is sometimes late', () => {
  let now = 0;
  let draw = (_refreshTime: number) => {};
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  vi.stubGlobal('requestAnimationFrame', (next: typeof draw) => {
    draw = next;
  });

  const refreshes: number[] = [];
  let refresh = 0;
  new RealClock().frames(() => refreshes.push(refresh));
  for (refresh = 1; refresh <= 8; refresh++) {
    const refreshTime = (refresh * 1000) / 120;
    const delay = refresh % 3;
    now = refreshTime + delay;
    draw(refreshTime);
  }

  expect(refreshes).toEqual([2, 4, 6, 8]);
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test('mini-games draw every frame, whatever time the platform passes, and after the device’s clock was set back', () => {
  let now = 5_000_000;
  let draw = (_refreshTime: number) => {};
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  vi.stubGlobal('requestAnimationFrame', (next: typeof draw) => {
    draw = next;
  });
  // Makes the clock read `performance.now()` instead of the 7 given to `draw`. With a constant
  // time, every frame after the first would be skipped.
  env.miniGame = true;

  const frame = vi.fn();
  new RealClock().frames(frame);
  for (const passed of [17, 17, -3_600_000, 17]) {
    now += passed;
    draw(7);
  }

  expect(frame).toHaveBeenCalledTimes(4);
  env.miniGame = false;
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test('`pass` lets promises that wait for a timer continue before it runs the next timer', async () => {
  const time = new VirtualClock(0);
  const wait = (ms: number) => new Promise<void>((done) => time.after(ms, done));
  const times: number[] = [];
  const walk = async () => {
    for (let i = 0; i < 3; i++) {
      await wait(100);
      times.push(time.now());
    }
  };

  void walk();
  // `walk` sets its next timer only after its promise has continued. With `advance`, it would
  // continue only at the end, and `times` would be [300].
  await time.pass(300);
  expect(times).toEqual([100, 200, 300]);
});
