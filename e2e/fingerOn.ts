import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { activities as signIn } from '../localhall/activities/signIn.ts';

// It would open by itself, at times right under the finger, which then signs in.
for (const activity of signIn) activity.scenes = [];

const POPUPS = ['uigameguidepop/btnClose'];
/** Milliseconds until a tap without an outcome is taken for lost: a second one may undo the first, or press what comes next. */
const PATIENCE = 3000;

type Point = [x: number, y: number];

/** A player's finger on a page: it finds the parts of forms and taps on them. */
export function fingerOn(page: Page) {
  /**
   * Where a node is on the screen, by its form and the end of its path; null while it isn't shown. With `isFree` also
   * while another window lies over it, or it moves.
   */
  function spot(place: string, isFree = false): Promise<Point | null> {
    return page.evaluate(
      async ([place, isFree]) => {
        const { hub, app, hitsAt } = globalThis as any;
        const [form = '', ...names] = place.split('/');
        const fits = (node: any, at = names.length - 1): boolean =>
          at < 0 || (node?.name.split('@')[0] === names[at] && fits(node.parent, at - 1));
        const root = hub?.uiManager?.get_loaded_ui(form)?.node;
        let found: any = null;
        root?.walk((node: any) => {
          if (!found && node.activeInTree && fits(node)) found = node;
        });
        if (!found) return null;
        const { x, y } = found.worldPosition;
        if (isFree) {
          for (let i = 0; i < 3; i++) await new Promise(requestAnimationFrame);
          const now = found.worldPosition;
          // The layer of sparks sees every tap and passes it on.
          let top = [...hitsAt(now)].find(({ name }) => name !== 'uiClickAnim');
          while (top && top !== root) top = top.parent;
          if (!top || !found.activeInTree || Math.hypot(now.x - x, now.y - y) > 1) return null;
        }
        return [app.screen.width / 2 + x * app.scale, app.screen.height / 2 - y * app.scale];
      },
      [place, isFree] as const,
    );
  }

  /** Some come when they like: a player closes them first. */
  async function closePopups(): Promise<void> {
    for (const popup of POPUPS) {
      const at = await spot(popup, true);
      if (at) await page.mouse.click(...at);
    }
  }

  /** Taps until it shows, as a tap on a button that still waits is lost. A "!" stands for what has to go. */
  async function tap(place: string, outcome: string): Promise<void> {
    let tapped = 0;
    const attempt = async () => {
      await closePopups();
      if (!(await spot(outcome.replace('!', ''))) === outcome.startsWith('!')) return true;
      const at = Date.now() - tapped > PATIENCE && (await spot(place, true));
      if (at) {
        await page.mouse.click(...at);
        tapped = Date.now();
      }
      return false;
    };
    await expect.poll(attempt, { interval: 100, message: `${place} leads to ${outcome}` }).toBe(true);
  }

  return { spot, tap, closePopups };
}
