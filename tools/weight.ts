import { gzipSync } from 'node:zlib';
import type { Page } from 'playwright-core';

const COMPRESSIBLE = /\.(?:js|css|svg|html|json|txt)$|\/[^.]*$/;

/** Sizes in kilobytes. Files are counted as a web server sends them, which compresses text. */
export interface Weight {
  code: number;
  all: number;
}

/** Files that load once the login screen is visible. */
const DEFERRED_FILES = /\/features-[^/]*\.js$/;

/** Measures the size of everything that the page loads until the login screen is visible. */
export async function startWeight(page: Page): Promise<Weight> {
  // Holds back the files that load after the login screen is visible. On a fast machine, they might otherwise be
  // counted as well.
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
  // Lets the files load that were held back.
  await page.unroute(DEFERRED_FILES);

  const weight = { code: 0, all: 0 };
  // Counts each address only once, because a browser answers a repeated request from its cache.
  for (const url of new Set([page.url(), ...urls])) {
    const { pathname } = new URL(url);
    const body = Buffer.from(await (await fetch(url)).arrayBuffer());
    const size = (COMPRESSIBLE.test(pathname) ? gzipSync(body).length : body.length) / 1024;
    weight.all += size;
    if (pathname.endsWith('.js')) weight.code += size;
  }

  return weight;
}
