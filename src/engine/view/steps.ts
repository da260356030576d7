import { clamp } from '../math.ts';

/**
 * How much time waiting steps get in each frame: `share` is a fraction of the last frame's duration, and `min` is in
 * milliseconds. While players only see a loading screen, most of the time is spent on what they are waiting for.
 */
const TIME = { usual: { min: 6, share: 0.3 }, loading: { min: 30, share: 0.7 } };
/** Maximum time for steps in a frame, in milliseconds, so that one long frame doesn't cause another. */
const MAX_TIME = 100;

const waitingSteps: (() => void)[] = [];
let lastFrame = 0;

/**
 * Runs a step of the work that has to be done before something can be drawn, such as painting a picture, in one of the
 * next frames. Resolves with the step's result.
 */
export function runSoon<T>(step: () => T): Promise<Awaited<T>> {
  return new Promise((resolve, reject) => {
    waitingSteps.push(() => {
      try {
        resolve(step() as Awaited<T>);
      } catch (error) {
        reject(error);
      }
    });
  });
}

/**
 * Runs waiting steps for a limited time. Called in each frame. Many files may arrive together, and preparing all of them
 * at once would stop animations and block taps for seconds. Returns false if no step was waiting.
 */
export function runWaitingSteps(isLoading = false): boolean {
  const { min, share } = isLoading ? TIME.loading : TIME.usual;
  const start = performance.now();
  const end = start + clamp((start - lastFrame) * share, min, MAX_TIME);
  lastFrame = start;

  const hasSteps = waitingSteps.length > 0;
  while (waitingSteps.length && performance.now() < end) waitingSteps.shift()!();
  return hasSteps;
}
