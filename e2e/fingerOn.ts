import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { activities as signIn } from '../localhall/activities/signIn.ts';

// Keeps the window for daily sign-in rewards from opening automatically: it could appear right under a tap, which would
// then press one of its buttons.
for (const activity of signIn) activity.scenes = [];

const POPUPS = ['uigameguidepop/btnClose'];
/**
 * How long to wait for a tap to take effect before tapping again, in milliseconds. A tap repeated too early may undo
 * the first one or press whatever opens next.
 */
const RETRY_DELAY = 3000;

type Point = [x: number, y: number];

/** Returns helpers that find elements of the client's windows on a page and tap them as a player would. */
export function fingerOn(page: Page) {
  /**
   * Returns the screen position of a node, given by its window's name and the end of its path; null while it isn't
   * shown. With `isFree`, also null while another window covers it or while it moves.
   */
  function spot(nodePath: string, isFree = false): Promise<Point | null> {
    return page.evaluate(
      async ([nodePath, isFree]) => {
        const { hub, app, hitsAt } = globalThis as any;
        const [form = '', ...names] = nodePath.split('/');
        const matches = (node: any, at = names.length - 1): boolean =>
          at < 0 || (node?.name.split('@')[0] === names[at] && matches(node.parent, at - 1));
        const root = hub?.uiManager?.get_loaded_ui(form)?.node;
        let found: any = null;
        root?.walk((node: any) => {
          if (!found && node.activeInTree && matches(node)) found = node;
        });
        if (!found) return null;
        const { x, y } = found.worldPosition;
        if (isFree) {
          for (let i = 0; i < 3; i++) await new Promise(requestAnimationFrame);
          const now = found.worldPosition;
          // The layer that draws tap effects receives every tap and passes it on, so it doesn't count as covering the
          // node.
          let top = [...hitsAt(now)].find(({ name }) => name !== 'uiClickAnim');
          while (top && top !== root) top = top.parent;
          if (!top || !found.activeInTree || Math.hypot(now.x - x, now.y - y) > 1) return null;
        }
        return [app.screen.width / 2 + x * app.scale, app.screen.height / 2 - y * app.scale];
      },
      [nodePath, isFree] as const,
    );
  }

  /** Closes popups, which may open at any time, as a player would. */
  async function closePopups(): Promise<void> {
    for (const popup of POPUPS) {
      const at = await spot(popup, true);
      if (at) await page.mouse.click(...at);
    }
  }

  /**
   * Taps `nodePath` until `outcome` is shown, because a tap on a button that isn't ready yet is lost. An outcome with a
   * leading "!" has to disappear instead.
   */
  async function tap(nodePath: string, outcome: string): Promise<void> {
    let lastTap = 0;
    const attempt = async () => {
      await closePopups();
      if (!(await spot(outcome.replace('!', ''))) === outcome.startsWith('!')) return true;
      const at = Date.now() - lastTap > RETRY_DELAY && (await spot(nodePath, true));
      if (at) {
        await page.mouse.click(...at);
        lastTap = Date.now();
      }
      return false;
    };
    await expect.poll(attempt, { interval: 100, message: `${nodePath} leads to ${outcome}` }).toBe(true);
  }

  return { spot, tap, closePopups };
}
