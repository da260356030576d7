const downloads = new Map<string, Promise<void>>();
let urgentLoad: Promise<unknown> = Promise.resolve();

/**
 * Imports a script after it and the `files` that it needs were downloaded. Most browsers never request a script again
 * whose import has failed, so a short loss of connection would leave windows closed and tables empty until the page is
 * reloaded. The build puts this function around every `import()`.
 */
export async function importDownloaded<Module>(load: () => Promise<Module>, files: string[] = []): Promise<Module> {
  try {
    await Promise.all(files.map(downloadOnce));
    return await load();
  } catch (error) {
    dispatchEvent(new Event('vite:preloadError'));
    throw error;
  }
}

/**
 * Waits until all scripts that are being downloaded, and what was passed to `loadBeforeMusic`, have loaded or failed.
 */
export async function waitForUrgentFiles(): Promise<void> {
  let load: Promise<unknown>;
  do {
    load = urgentLoad;
    await Promise.allSettled([...downloads.values(), load]);
  } while (load !== urgentLoad);
}

/** Lets music and effects wait for this, too, unless their download has already begun. */
export function loadBeforeMusic(load: Promise<unknown>): void {
  urgentLoad = load;
}

/** Puts a script into the browser's cache, unless it is there. After a failure, the next call tries again. */
function downloadOnce(file: string): Promise<void> {
  const url = `/${file}`;
  const download = downloads.get(url) ?? downloadScript(url);
  downloads.set(url, download);
  download.catch(() => downloads.delete(url));
  return download;
}

async function downloadScript(url: string): Promise<void> {
  const response = await fetch(url);
  // Browsers only store a file in their cache once it has been read to its end.
  await response.arrayBuffer();
  // A hotspot may send its login page in place of any file. Native apps don't always name the type of a script.
  const isPage = response.headers.get('Content-Type')?.includes('html');
  if (!response.ok || isPage) throw new Error(`${url} could not be downloaded: ${response.status}`);
}
