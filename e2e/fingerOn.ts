import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { activities as news } from '../localhall/activities/news.ts';
import { activities as signIn } from '../localhall/activities/signIn.ts';

// Keeps the windows that open automatically after a login closed: they could appear right under a tap, which would then
// press one of their buttons.
for (const activity of [...news, ...signIn]) activity.scenes = [];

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
        /** True if the node has the last name in `names`, its parent the name before it, and so on. */
        const isAtPath = (node: any): boolean => {
          let ancestor = node;
          for (const name of names.toReversed()) {
            if (ancestor?.name.split('@')[0] !== name) return false;
            ancestor = ancestor.parent;
          }
          return true;
        };

        const window = hub?.uiManager?.get_loaded_ui(form)?.node;
        let found: any = null;

        window?.walk((node: any) => {
          if (!found && node.activeInTree && isAtPath(node)) found = node;
        });
        if (!found) return null;

        const { x, y } = found.worldPosition;
        if (isFree) {
          for (let frame = 0; frame < 3; frame++) await new Promise(requestAnimationFrame);
          const now = found.worldPosition;
          const isMoving = Math.hypot(now.x - x, now.y - y) > 1;
          // The layer that draws tap effects receives every tap and passes it on, so it doesn't count as covering the
          // node.
          let hitNode = [...hitsAt(now)].find(({ name }) => name !== 'uiClickAnim');
          while (hitNode && hitNode !== window) hitNode = hitNode.parent;
          const isCovered = !hitNode;
          if (isCovered || isMoving || !found.activeInTree) return null;
        }

        return [app.screen.width / 2 + x * app.scale, app.screen.height / 2 - y * app.scale];
      },
      [nodePath, isFree] as const,
    );
  }

  /** Closes popups, which may open at any time, as a player would. */
  async function closePopups(): Promise<void> {
    for (const popup of POPUPS) {
      const closeButton = await spot(popup, true);
      if (closeButton) await page.mouse.click(...closeButton);
    }
  }

  /**
   * Taps `nodePath` until `outcome` is shown, because a tap on a button that isn't ready yet is lost. An outcome with a
   * leading "!" has to disappear instead.
   */
  async function tap(nodePath: string, outcome: string): Promise<void> {
    const shouldDisappear = outcome.startsWith('!');
    const outcomePath = outcome.replace('!', '');
    let lastTap = 0;
    const attempt = async () => {
      await closePopups();

      const isShown = !!(await spot(outcomePath));
      if (isShown !== shouldDisappear) return true;
      if (Date.now() - lastTap <= RETRY_DELAY) return false;

      const point = await spot(nodePath, true);
      if (point) {
        await page.mouse.click(...point);
        lastTap = Date.now();
      }

      return false;
    };
    await expect.poll(attempt, { interval: 100, message: `${nodePath} leads to ${outcome}` }).toBe(true);
  }

  return { spot, tap, closePopups };
}
