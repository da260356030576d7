import { expect, vi } from 'vitest';
import { globalData } from '../src/core/state/GlobalData.ts';
import { visibleThings } from './screen.ts';
import type { WholeClient } from './wholeClient.ts';

/** How long nothing may change on the screen until animations count as finished, in milliseconds. */
const QUIET_TIME = 2100;
/** How often to wait for that. */
const MAX_WAITS = 4;
/** How long the client takes to restore the table after a dropped connection, in milliseconds. */
const RECONNECT_TIME = 5000;
/** The longest time until the page is hidden, in milliseconds. */
const MAX_VISIBLE_TIME = 8000;

/** Interrupts games, and checks that the player then sees the same as before. */
export class Interruptions {
  private count = 0;
  /** How often the screen has been compared. */
  comparisons = 0;

  /** `serverState` returns the state of the game as text, or nothing while no comparison is possible. */
  constructor(
    private readonly client: WholeClient,
    private readonly serverState: () => string | undefined,
    private readonly listThings = visibleThings,
  ) {
    // Some servers name bots at the table differently than in their profiles.
    vi.spyOn(client.hall.handlers, 'getBotStatistics').mockImplementation(({ fields }) => {
      return { name: `茶友${fields.uid}`, rule_data: [] };
    });
  }

  /**
   * Waits like `client.until`, but hides the page once meanwhile, for example in the middle of a deal or a payment. The
   * next comparison shows whether this has left anything wrong on the screen.
   */
  async waitUntil(description: string, check: () => unknown, seconds: number): Promise<void> {
    const { client } = this;
    const keepVisible = client.time.after(MAX_VISIBLE_TIME * Math.random(), () => client.hidePage());
    await client.until(description, check, seconds);
    keepVisible();
  }

  /**
   * Reloads the page or drops the connection, in turns. Nothing is compared if the game has gone on meanwhile, or if the
   * client is still busy showing earlier moves. `maxRepeatTime` is how long the client may repeat animations until the
   * player sees the same again, in seconds.
   */
  async check(moment: string, maxRepeatTime = 0): Promise<void> {
    const expectedThings = await this.waitUntilQuiet();
    const expectedState = this.serverState();
    if (!expectedThings || !expectedState) return;

    const isReload = this.count++ % 2 > 0;
    if (isReload) await this.client.reload();
    else await this.dropConnection();

    const isSameState = this.serverState() === expectedState;
    if (!isSameState) return;
    const isRestored = () => this.listThings().join() === expectedThings.join();
    for (let seconds = 0; seconds < maxRepeatTime && !isRestored(); seconds++) await this.client.time.pass(1000);

    const interruption = isReload ? 'a reload' : 'a dropped connection';
    expect(this.listThings(), `${moment}, after ${interruption}`).toEqual(expectedThings);
    this.comparisons++;
  }

  /** Does both, a reload and a dropped connection. */
  async checkBoth(moment: string): Promise<void> {
    await this.check(moment);
    await this.check(moment);
  }

  /**
   * Checks that a dropped connection changes nothing on the screen. Used where the player isn't in a game, such as at
   * its result, because a reload would lead to the hall.
   */
  async checkDroppedConnection(moment = 'the result'): Promise<void> {
    const expectedThings = await this.waitUntilQuiet();
    await this.dropConnection();
    if (expectedThings) expect(this.listThings(), `${moment}, after a dropped connection`).toEqual(expectedThings);
  }

  private async dropConnection(): Promise<void> {
    this.client.line.cut();
    await this.client.time.pass(RECONNECT_TIME);
  }

  /** Waits until animations have ended, and returns what is visible then. Returns null if they take too long. */
  private async waitUntilQuiet(): Promise<string[] | null> {
    await this.client.until('the page', () => !globalData.isInBackground);
    let things = this.listThings();
    for (let waits = 0; waits < MAX_WAITS; waits++) {
      await this.client.time.pass(QUIET_TIME);
      const newThings = this.listThings();
      if (newThings.join() === things.join()) return things;
      things = newThings;
    }
    return null;
  }
}
