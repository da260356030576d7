/** How long `refetch` waits by default, in milliseconds. Players see nothing new meanwhile. */
const REFETCH_TIMEOUT = 3000;
/**
 * How long replacing damaged scripts may take, in milliseconds. A reload before its end would stop it, and then fail
 * again.
 */
const REPAIR_TIMEOUT = 20_000;

/**
 * Called when a script failed to load. Fetches scripts again that the browser would otherwise keep until their names
 * change with the next release, however often the player reloads the page: all of them if `error` says that one has
 * arrived incomplete, and those in whose place the server has sent an error page.
 */
export async function refetchDamagedScripts(error: unknown): Promise<void> {
  const scripts = loadedScripts();
  if (error instanceof SyntaxError) {
    await refetch(scripts, REPAIR_TIMEOUT);
    return;
  }

  const isErrorPage = await Promise.all(scripts.map(isCachedPage));
  const errorPages = scripts.filter((_, index) => isErrorPage[index]);
  await refetch(errorPages, REPAIR_TIMEOUT);
}

/** Whether the browser's cache contains something else than a script at this address. */
async function isCachedPage(url: string): Promise<boolean> {
  const response = await fetch(url, { cache: 'only-if-cached', mode: 'same-origin' }).catch(() => null);
  return !!response && !response.headers.get('Content-Type')?.includes('javascript');
}

/**
 * Fetches the page again, and the scripts that keep their names in a release. A cache may still contain the old ones.
 * Every reload would then start the old client again, although its other files are no longer on the server.
 */
export async function refetchClient(): Promise<void> {
  const scripts = loadedScripts().filter((url) => !url.includes('/assets/'));
  await refetch([location.href, ...scripts]);
}

function loadedScripts(): string[] {
  const urls = performance.getEntriesByType('resource').map(({ name }) => name);
  return [...new Set(urls)].filter((url) => url.endsWith('.js'));
}

/**
 * Fetches files again, so that the browser no longer uses the copies in its cache. Waits for at most `timeout`
 * milliseconds, and never fails.
 */
export async function refetch(urls: string[], timeout = REFETCH_TIMEOUT): Promise<void> {
  const load = async (url: string) => {
    const response = await fetch(url, { cache: 'reload' });
    // Browsers only store a file in their cache once it has been read to its end.
    await response.arrayBuffer();
  };
  const timeLimit = new Promise((done) => {
    setTimeout(done, timeout);
  });
  await Promise.race([Promise.allSettled(urls.map(load)), timeLimit]);
}
