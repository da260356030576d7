import { gzipSync } from 'node:zlib';
import type { Page, Request } from 'playwright-core';

const COMPRESSIBLE = /\.(?:js|css|svg|html|json|txt)$|\/[^.]*$/;

/** Sizes in kilobytes. Files are counted as a web server sends them, which compresses text. */
export interface Weight {
  code: number;
  all: number;
}

/** The first file that is requested once the login screen is visible. Others follow, because it imports them. */
const FEATURES_FILE = /\/features-[^/]*\.js$/;

/** Measures the size of everything that the page loads until the login screen is visible. */
export async function startWeight(page: Page): Promise<Weight> {
  // Remembers which files are requested before the login screen is visible. Others may also have loaded by the time when
  // this function notices the screen, and must not be counted.
  const earlyUrls = new Set<string>();
  let isEarly = true;
  const onRequest = (request: Request) => {
    if (request.isNavigationRequest()) {
      earlyUrls.clear();
      isEarly = true;
    }

    if (FEATURES_FILE.test(request.url())) isEarly = false;
    if (isEarly) earlyUrls.add(request.url());
  };
  page.on('request', onRequest);
  await page.reload();

  const loadedUrls = await page.evaluate(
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
  page.off('request', onRequest);

  const weight = { code: 0, all: 0 };
  // Counts each address only once, because a browser answers a repeated request from its cache.
  for (const url of new Set([page.url(), ...loadedUrls])) {
    if (!earlyUrls.has(url)) continue;

    const { pathname } = new URL(url);
    const body = Buffer.from(await (await fetch(url)).arrayBuffer());
    const size = (COMPRESSIBLE.test(pathname) ? gzipSync(body).length : body.length) / 1024;
    weight.all += size;
    if (pathname.endsWith('.js')) weight.code += size;
  }

  return weight;
}
