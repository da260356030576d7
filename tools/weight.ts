import { gzipSync } from 'node:zlib';
import type { Page } from 'playwright-core';

const COMPRESSIBLE = /\.(?:js|css|svg|html|json|txt)$|\/[^.]*$/;

/** Sizes in kilobytes, compressed as a web server sends them. */
export interface Weight {
  code: number;
  all: number;
}

/** Files that load once the login screen is visible. */
const DEFERRED_FILES = /\/features-[^/]*\.js$/;

/** Measures what the page loads until the login screen is visible. */
export async function startWeight(page: Page): Promise<Weight> {
  // Blocks these files. On a fast page, they would otherwise load before the measurement and be included in it.
  await page.route(DEFERRED_FILES, () => {});
  await page.reload();
  const urls = await page.evaluate(
    () =>
      new Promise<string[]>((resolve) => {
        const checkLogin = () => {
          const isLoginVisible = (globalThis as any).hub?.uiManager?.getUIVisible('uiLoginMain');
          if (isLoginVisible) resolve(performance.getEntriesByType('resource').map(({ name }) => name));
          else setTimeout(checkLogin, 10);
        };
        checkLogin();
      }),
  );
  // Releases the blocked requests.
  await page.unroute(DEFERRED_FILES);
  const weight = { code: 0, all: 0 };
  // The browser cache answers a repeated request.
  for (const url of new Set([page.url(), ...urls])) {
    const { pathname } = new URL(url);
    const body = Buffer.from(await (await fetch(url)).arrayBuffer());
    const size = (COMPRESSIBLE.test(pathname) ? gzipSync(body).length : body.length) / 1024;
    weight.all += size;
    if (pathname.endsWith('.js')) weight.code += size;
  }
  return weight;
}
