/**
 * Wraps a function so that it runs only once at a time. Calls during a run lead to one more run after it. Meant for
 * reads that several changes can request at the same time.
 */
export function coalesceCalls(run: () => Promise<void>): () => Promise<void> {
  let isRunning = false;
  let isRunPending = false;
  return async () => {
    isRunPending = true;
    if (isRunning) return;

    isRunning = true;
    try {
      while (isRunPending) {
        isRunPending = false;
        await run();
      }
    } finally {
      isRunning = false;
    }
  };
}
