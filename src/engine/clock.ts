/** Ends what was started; calling it again does nothing. */
export type Stop = () => void;

/**
 * Everything that takes time takes it from here. Intervals and delays are the platform's (milliseconds, they go on
 * slowly in a hidden browser tab); frames stop with the tab. A lock that must end therefore hangs on `after`.
 */
export interface Clock {
  /** Milliseconds since the epoch. */
  now(): number;
  after(ms: number, run: () => void): Stop;
  every(ms: number, run: () => void): Stop;
  /** Calls `run` before each picture with the seconds since the one before. */
  frames(run: (seconds: number) => void): Stop;
  /** Frames a second, 60 or 30. */
  frameRate: number;
}

interface Due {
  at: number;
  order: number;
  /** 0 for a single run. */
  period: number;
  run: () => void;
}

/** Time that stands still until it is moved: a whole game takes as long as its code. */
export class VirtualClock implements Clock {
  frameRate = 60;
  private time: number;
  private order = 0;
  private readonly due = new Set<Due>();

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

  frames(run: (seconds: number) => void): Stop {
    let last = this.time;
    let stop: Stop = () => {};
    const next = () => {
      stop = this.after(1000 / this.frameRate, () => {
        const seconds = (this.time - last) / 1000;
        last = this.time;
        next();
        run(seconds);
      });
    };
    next();
    return () => stop();
  }

  /** Moves the time, running all that falls due on the way in its order. Promises settle only after the call. */
  advance(ms: number): void {
    const end = this.time + ms;
    while (this.runNext(end));
    this.time = end;
  }

  /** As `advance`, but lets waiting promises go on after each step. */
  async pass(ms: number): Promise<void> {
    const end = this.time + ms;
    do await settle();
    while (this.runNext(end));
    this.time = Math.max(this.time, end);
    await settle();
  }

  private add(ms: number, period: number, run: () => void): Stop {
    const entry: Due = { at: this.time + Math.max(0, ms), order: this.order++, period, run };
    this.due.add(entry);
    return () => this.due.delete(entry);
  }

  private runNext(end: number): boolean {
    let next: Due | undefined;
    for (const entry of this.due) {
      if (!next || entry.at < next.at || (entry.at === next.at && entry.order < next.order)) next = entry;
    }
    if (!next || next.at > end) return false;
    this.time = Math.max(this.time, next.at);
    if (next.period) {
      next.at += next.period;
      next.order = this.order++;
    } else {
      this.due.delete(next);
    }
    next.run();
    return true;
  }
}

/** Seconds that count at most between two pictures: after a hidden tab or a long stop the game goes on where it was. */
const LONGEST = 1;

/** The platform's own time. Without pictures (under Node) frames come from an interval. */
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

  frames(run: (seconds: number) => void): Stop {
    let last = performance.now();
    let seconds = 1 / this.frameRate;
    const frame = () => {
      const time = performance.now();
      // Half a screen refresh of tolerance, else 60 a second on a 60 Hz screen drops every other picture.
      if (time - last < 1000 / this.frameRate - 8) return;
      // Spread over some pictures: a single slow one makes nothing jump, and where all are slow no time is lost.
      seconds += (Math.min((time - last) / 1000, LONGEST) - seconds) / 4;
      last = time;
      run(seconds);
    };
    if (typeof requestAnimationFrame === 'undefined') return this.every(1000 / 60, frame);
    let id = requestAnimationFrame(function next() {
      id = requestAnimationFrame(next);
      frame();
    });
    return () => cancelAnimationFrame(id);
  }
}

/** The clock in use: virtual until the page, or a test against a real server, takes a real one. */
export let clock: Clock = new VirtualClock();

export function useClock<C extends Clock>(next: C): C {
  clock = next;
  return next;
}

const loads = new Set<Promise<unknown>>();

/** Names work that takes real time whatever clock is in use, such as code that loads: virtual time waits for it. */
export function inRealTime<T>(work: Promise<T>): Promise<T> {
  const end = () => void loads.delete(work);
  loads.add(work);
  work.then(end, end);
  return work;
}

/** Lets every promise that can go on do so. */
export async function settle(): Promise<void> {
  await turn();
  while (loads.size) {
    await Promise.allSettled(loads);
    await turn();
  }
}

/** Browsers lack the quicker way. */
const turn = () => new Promise<void>((done) => void (globalThis.setImmediate ?? setTimeout)(done));
