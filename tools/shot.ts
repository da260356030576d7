import { parse } from 'node:path';
import type { Page, Request } from 'playwright-core';
import { serveMiniGame } from '../testing/miniGame/standIn.ts';
import { TestBrowser } from './browser.ts';
import { buildTestMiniGame } from './page.ts';

const USAGE = `npm run shot -- NAME[,NAME...] out.png [WIDTHxHEIGHT] [seconds to wait] [notch: LEFT,RIGHT]
npm run shot -- '?' lists all names.`;

/** Number of consecutive frames without a pending request after which the page counts as completely drawn. */
const CALM_FRAMES = 20;

/**
 * Opens the client with an example screen for each NAME on the command line, and saves a screenshot of it. If there are
 * several names, each file name includes the name of its screen.
 */
export async function main([
  list = '',
  file = '',
  size = '1280x720',
  seconds = '1',
  notch = '0,0',
]: string[]): Promise<void> {
  if (!file && list !== '?') {
    console.log(USAGE);
    process.exit(2);
  }

  const [width, height] = size.split('x').map(Number) as [number, number];
  const [left, right] = notch.split(',').map(Number) as [number, number];
  const names = list.split(',');
  const { dir, name: baseName, ext } = parse(file);
  const isMiniGame = process.env.MINI_GAME === '1';
  const testBrowser = await TestBrowser.open(isMiniGame ? { page: serveMiniGame(await buildTestMiniGame()) } : {});
  try {
    for (const name of names) {
      const page = await testBrowser.page(
        { width, height, notch: { left, right } },
        `?show=${encodeURIComponent(name)}`,
      );
      const waitUntilDrawn = trackDrawing(page);
      await page.waitForFunction(() => 'shown' in globalThis);
      const problem = await page.evaluate(() => (globalThis as any).shown as Promise<string>);
      if (problem) {
        console.error(problem);
        process.exitCode = 1;
      } else {
        await waitUntilDrawn();
        await page.waitForTimeout(Number(seconds) * 1000);
        await page.screenshot({ path: names.length > 1 ? `${dir || '.'}/${baseName}-${name}${ext}` : file });
      }
      await page.context().close();
    }
  } finally {
    await testBrowser.close();
  }

  process.exit();
}

/**
 * Returns a function that waits until the page is completely drawn. It counts frames instead of seconds, because
 * drawing takes longer on a busy machine.
 */
function trackDrawing(page: Page): () => Promise<void> {
  const pending = new Set<Request>();
  page.on('request', (request) => pending.add(request));

  const onFinished = (request: Request) => pending.delete(request);
  page.on('requestfinished', onFinished).on('requestfailed', onFinished);

  return async () => {
    let calmFrames = 0;
    while (calmFrames < CALM_FRAMES) {
      await page.evaluate(() => new Promise((resolve) => requestAnimationFrame(resolve)));
      calmFrames = pending.size > 0 ? 0 : calmFrames + 1;
    }
  };
}
