import { basename } from 'node:path';
import type { TestContext } from 'vitest';
import type { TestBrowser } from '../tools/browser.ts';

const FOLDER = 'node_modules/.cache/failed';

/**
 * If a test failed, prints the problems reported by its pages. For each open page it also saves a screenshot and lists
 * the visible windows.
 */
export async function reportFailure(
  { task }: TestContext,
  { browser }: TestBrowser,
  problems: string[] = [],
): Promise<void> {
  if (task.result?.state !== 'fail') return;

  for (const problem of problems) console.error(problem);
  const pages = browser.contexts().flatMap((context) => context.pages());
  for (const [at, page] of pages.entries()) {
    const path = `${FOLDER}/${basename(task.file.name, '.test.ts')}-${at}.png`;
    await page.screenshot({ path });
    const windows = await page.evaluate(() => {
      const { uiManager } = (globalThis as any).hub ?? {};
      return [...(uiManager?.getLoadedUi().keys() ?? [])].filter((name) => uiManager.getUIVisible(name));
    });
    console.error(`${path} shows ${windows.join(' ') || 'no window'}`);
  }
}
