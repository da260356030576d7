/** For what a second tap must not do again: nothing starts while the last one waits for its answer. */
export class OneAtATime {
  private isRunning = false;

  get isBusy(): boolean {
    return this.isRunning;
  }

  /** Null for what would have to wait. */
  async run<Result>(act: () => Promise<Result>): Promise<Result | null> {
    if (this.isRunning) return null;
    this.isRunning = true;
    try {
      return await act();
    } finally {
      this.isRunning = false;
    }
  }
}
