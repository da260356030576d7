/**
 * Wraps a function so that it runs only once at a time. Calls during a run lead to one more run after it. For reads
 * that many changes request at the same time.
 */
export function coalesceCalls(run: () => Promise<void>): () => Promise<void> {
  let isRunning = false;
  let isWanted = false;
  return async () => {
    isWanted = true;
    if (isRunning) return;
    isRunning = true;
    try {
      while (isWanted) {
        isWanted = false;
        await run();
      }
    } finally {
      isRunning = false;
    }
  };
}
