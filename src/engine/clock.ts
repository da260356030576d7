import { env } from './env.ts';

/** Stops what was started. Calling this function again does nothing. */
export type Stop = () => void;

/**
 * The source of time for all code. In a hidden browser tab, `frames` stops, while `after` and `every` continue slowly.
 * Use `after` for everything that must also end in a hidden tab, such as a time limit.
 */
interface Clock {
  /** Milliseconds since the epoch. */
  now(): number;
  after(ms: number, run: () => void): Stop;
  every(ms: number, run: () => void): Stop;
  /** Calls `run` before each frame with the seconds since the previous one. */
  frames(run: (seconds: number) => void): Stop;
  /** Frames per second, usually 60 or 30. */
  frameRate: number;
}

interface Timer {
  at: number;
  order: number;
  /** Time between two calls of `run`, in milliseconds; 0 if it is called only once. */
  period: number;
  run: () => void;
}

/**
 * Maximum time that counts between two frames, in seconds. After a hidden tab or a long pause, animations therefore
 * continue where they were.
 */
const MAX_FRAME_SECONDS = 1;

/** Timers with the same time run in the order in which they were set. */
const isEarlier = (timer: Timer, other: Timer): boolean =>
  timer.at < other.at || (timer.at === other.at && timer.order < other.order);

/** A clock whose time only passes when code advances it, so that a test can play a whole game without waiting. */
export class VirtualClock implements Clock {
  frameRate = 60;
  private time: number;
  private order = 0;
  private readonly timers = new Set<Timer>();

  constructor(start = Date.UTC(2026, 0, 5, 4)) {
    this.time = start;
  }

  now(): number {
    return this.time;
  }

  after(ms: number, run: () => void): Stop {
    return this.add(ms, 0, run);
  }

  every(ms: number, run: () => void): Stop {
    return this.add(ms, Math.max(1, ms), run);
  }

  /** Calls `run` for each frame, with the seconds since the last one. */
  frames(run: (seconds: number) => void): Stop {
    let lastTime = this.time;
    const frame = () => {
      // Tests may set the time forward, as if the device had been asleep.
      const seconds = Math.min((this.time - lastTime) / 1000, MAX_FRAME_SECONDS);
      lastTime = this.time;
      // Set before `run` is called, so that `run` can also cancel it.
      cancelNextFrame = this.after(1000 / this.frameRate, frame);
      run(seconds);
    };

    let cancelNextFrame = this.after(1000 / this.frameRate, frame);
    return () => cancelNextFrame();
  }

  /** Advances the time and runs everything that is due by then, in order. Promises only settle after the call. */
  advance(ms: number): void {
    const end = this.time + ms;
    let hasRunTimer = true;
    while (hasRunTimer) hasRunTimer = this.runNext(end);
    this.time = end;
  }

  /** Like `advance`, but lets waiting promises continue after each step. */
  async pass(ms: number): Promise<void> {
    const end = this.time + ms;
    let hasRunTimer = true;
    while (hasRunTimer) {
      await flushPromises();
      hasRunTimer = this.runNext(end);
    }

    this.time = Math.max(this.time, end);
    await flushPromises();
  }

  private add(ms: number, period: number, run: () => void): Stop {
    const timer: Timer = { at: this.time + Math.max(0, ms), order: this.order++, period, run };
    this.timers.add(timer);
    return () => this.timers.delete(timer);
  }

  /** Runs the next timer that is due by `end`. Returns false if there is none. */
  private runNext(end: number): boolean {
    let nextTimer: Timer | undefined;
    for (const timer of this.timers) {
      if (!nextTimer || isEarlier(timer, nextTimer)) nextTimer = timer;
    }
    if (!nextTimer || nextTimer.at > end) return false;

    this.time = Math.max(this.time, nextTimer.at);

    const isRepeated = nextTimer.period > 0;
    if (isRepeated) {
      nextTimer.at += nextTimer.period;
      nextTimer.order = this.order++;
    } else {
      this.timers.delete(nextTimer);
    }

    nextTimer.run();

    return true;
  }
}

/**
 * How much too early a frame may come and still be drawn, in milliseconds. At 60 frames per second, every refresh of a
 * 90 Hz screen is used (each 11.1 ms), but only every other one of a 120 Hz screen (each 8.3 ms).
 */
const REFRESH_TOLERANCE = 7;

/** The platform's own time. Where nothing is drawn (in Node.js), frames come from an interval. */
export class RealClock implements Clock {
  frameRate = 60;

  now(): number {
    return Date.now();
  }

  after(ms: number, run: () => void): Stop {
    const id = setTimeout(run, ms);
    return () => clearTimeout(id);
  }

  every(ms: number, run: () => void): Stop {
    const id = setInterval(run, ms);
    return () => clearInterval(id);
  }

  /** Calls `run` for each frame, with the seconds that have passed. Skips frames beyond the frame rate. */
  frames(run: (seconds: number) => void): Stop {
    let lastTime = performance.now();
    let smoothedSeconds = 1 / this.frameRate;

    const frame = (time: number) => {
      // Without the tolerance, a client set to 60 frames a second would drop every other one on a 60 Hz screen.
      const minInterval = 1000 / this.frameRate - REFRESH_TOLERANCE;
      // Mini-games use the device's clock. After the player has set it back, the difference is negative.
      const passed = Math.abs(time - lastTime);
      if (passed < minInterval) return;

      const passedSeconds = Math.min(passed / 1000, MAX_FRAME_SECONDS);
      lastTime = time;
      // Spreads the time over several frames: a single slow one causes no jump, and if all of them are slow, no time is
      // lost.
      smoothedSeconds += (passedSeconds - smoothedSeconds) / 4;
      run(smoothedSeconds);
    };

    // Where nothing is drawn, a timer takes the place of the screen's frames.
    if (typeof requestAnimationFrame === 'undefined') return this.every(1000 / 60, () => frame(performance.now()));

    // Uses the time of the screen's refresh. The browser calls `onScreenFrame` a little after the refresh, and not
    // always equally late, so the current time would make the frames of a 120 Hz screen uneven.
    const onScreenFrame = (refreshTime = performance.now()) => {
      // Requested before `frame` is called, so that it can also cancel the request.
      requestId = requestAnimationFrame(onScreenFrame);
      // On the mini-game platform, each device model counts this time in its own way.
      frame(env.miniGame ? performance.now() : refreshTime);
    };

    let requestId = requestAnimationFrame(onScreenFrame);
    return () => cancelAnimationFrame(requestId);
  }
}

/** The current clock. It is virtual until the program sets a real one. */
export let clock: Clock = new VirtualClock();

export function setClock<C extends Clock>(next: C): C {
  clock = next;
  return next;
}

const pendingLoads = new Set<Promise<unknown>>();

/** Marks work that takes real time whatever clock is used, such as loading code. Virtual time waits for it. */
export function trackLoad<T>(work: Promise<T>): Promise<T> {
  const end = () => void pendingLoads.delete(work);
  pendingLoads.add(work);
  work.then(end, end);
  return work;
}

/** Waits until every promise that can continue has done so, including those that wait for loading code. */
export async function flushPromises(): Promise<void> {
  await nextTask();
  while (pendingLoads.size) {
    await Promise.allSettled(pendingLoads);
    await nextTask();
  }
}

/** Resolves in the next task, after all promises that can already continue. */
function nextTask(): Promise<void> {
  // `setImmediate` is faster, but browsers don't have it.
  const runInNextTask = globalThis.setImmediate ?? setTimeout;
  return new Promise((done) => {
    runInNextTask(done);
  });
}
