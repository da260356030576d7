/** Maximum time that `refetchClient` takes, in milliseconds. */
const REFETCH_TIMEOUT = 3000;

/**
 * Fetches all scripts again if `error` says that one of them is damaged. Browsers would otherwise keep a file that once
 * arrived incomplete until its name changes with the next release, however often the player reloads the page.
 */
export async function refetchDamagedScripts(error: unknown): Promise<void> {
  if (error instanceof SyntaxError) await refetch(loadedScripts());
}

/**
 * Fetches the page again, and the scripts that keep their names in a release. A cache may still contain the old ones.
 * Every reload would then start the old client again, although its other files are no longer on the server.
 */
export async function refetchClient(): Promise<void> {
  const scripts = loadedScripts().filter((url) => !url.includes('/assets/'));
  const timeout = new Promise((done) => {
    setTimeout(done, REFETCH_TIMEOUT);
  });
  await Promise.race([refetch([location.href, ...scripts]), timeout]);
}

function loadedScripts(): string[] {
  const urls = performance.getEntriesByType('resource').map(({ name }) => name);
  return [...new Set(urls)].filter((url) => url.endsWith('.js'));
}

async function refetch(urls: string[]): Promise<void> {
  const load = async (url: string) => {
    const response = await fetch(url, { cache: 'reload' });
    // Browsers only store a file in their cache once it has been read to its end.
    await response.arrayBuffer();
  };
  await Promise.allSettled(urls.map(load));
}
