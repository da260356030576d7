/**
 * Fetches all scripts again if `error` says that one of them is damaged. Browsers would otherwise keep a file that once
 * arrived incomplete until its name changes with the next release, however often the player reloads the page.
 */
export async function refetchDamagedScripts(error: unknown): Promise<void> {
  if (!(error instanceof SyntaxError)) return;

  const urls = performance.getEntriesByType('resource').map(({ name }) => name);
  const scripts = new Set(urls.filter((url) => url.endsWith('.js')));
  await Promise.allSettled([...scripts].map((url) => fetch(url, { cache: 'reload' })));
}
