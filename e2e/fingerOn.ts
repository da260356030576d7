import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { activities as signIn } from '../localhall/activities/signIn.ts';

// It would open by itself, at times right under the finger, which then signs in.
for (const activity of signIn) activity.scenes = [];

const POPUPS = ['uigameguidepop/btnClose'];

/** A player's finger on a page: it finds the parts of forms and taps on them. */
export function fingerOn(page: Page) {
  /** Where a node is on the screen, by its form and the end of its path; null while it isn't shown. */
  function spot(place: string): Promise<[number, number] | null> {
    return page.evaluate((place) => {
      const { hub, app } = globalThis as any;
      const [form = '', ...names] = place.split('/');
      const fits = (node: any, at = names.length - 1): boolean =>
        at < 0 || (node?.name.split('@')[0] === names[at] && fits(node.parent, at - 1));
      let found: any = null;
      hub?.uiManager?.get_loaded_ui(form)?.node.walk((node: any) => {
        if (!found && node.activeInTree && fits(node)) found = node;
      });
      if (!found) return null;
      const { x, y } = found.worldPosition;
      return [app.screen.width / 2 + x * app.scale, app.screen.height / 2 - y * app.scale];
    }, place);
  }

  /** Some come when they like: a player closes them first. */
  async function closePopups(): Promise<void> {
    for (const popup of POPUPS) {
      const at = await spot(popup);
      if (at) await page.mouse.click(...at);
    }
  }

  /** Taps until it shows, as a tap on a button that still moves or waits is lost. A "!" stands for what has to go. */
  async function tap(place: string, outcome: string): Promise<void> {
    const isDone = async () => !(await spot(outcome.replace('!', ''))) === outcome.startsWith('!');
    const attempt = async () => {
      await closePopups();
      if (await isDone()) return true;
      const at = await spot(place);
      if (at) await page.mouse.click(...at);
      return isDone();
    };
    await expect.poll(attempt, { interval: 700, timeout: 60_000, message: `${place} leads to ${outcome}` }).toBe(true);
  }

  return { spot, tap, closePopups };
}
