/** Keeps a second tap from repeating an action: nothing starts while the last action waits for its response. */
export class OneAtATime {
  private isRunning = false;

  get isBusy(): boolean {
    return this.isRunning;
  }

  /** Returns null if another action is still running. */
  async run<Result>(action: () => Promise<Result>): Promise<Result | null> {
    if (this.isRunning) return null;

    this.isRunning = true;
    try {
      return await action();
    } finally {
      this.isRunning = false;
    }
  }
}
