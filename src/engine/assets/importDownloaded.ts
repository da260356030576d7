const downloads = new Map<string, Promise<void>>();
let urgentLoad: Promise<unknown> = Promise.resolve();
/** If set, imports only add their files to this list. */
let listedFiles: string[] | null = null;

/**
 * Imports a script after it and the `files` that it needs were downloaded. Most browsers never request a script again
 * whose import has failed, so a short loss of connection would leave windows closed and tables empty until the page is
 * reloaded. The build puts this function around every `import()`.
 */
export async function importDownloaded<Module>(load: () => Promise<Module>, files: string[] = []): Promise<Module> {
  if (listedFiles) {
    listedFiles.push(...files);
    return new Promise(() => {});
  }

  try {
    // The first attempt may be a download ahead that is stopped or fails.
    await Promise.all(files.map((file) => downloadOnce(file).catch(() => downloadOnce(file))));
    return await load();
  } catch (error) {
    dispatchEvent(new Event('vite:preloadError'));
    throw error;
  }
}

/**
 * Downloads the scripts that the `import()` calls in `load` need, but doesn't run them. Only one is downloaded at a time,
 * and none is started while others load that the player is waiting for. Rejects if one can't be downloaded, or if
 * `signal` stops the download. In `npm run dev`, which builds nothing, the scripts do run.
 */
export async function downloadAhead(load: () => unknown, signal?: AbortSignal): Promise<void> {
  const files: string[] = [];
  listedFiles = files;
  try {
    load();
  } finally {
    listedFiles = null;
  }

  for (const file of files) {
    await Promise.allSettled(downloads.values());
    await downloadOnce(file, { priority: 'low', signal });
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
function downloadOnce(file: string, options?: RequestInit): Promise<void> {
  const url = `/${file}`;
  const current = downloads.get(url);
  if (current) return current;

  const download = downloadScript(url, options);
  downloads.set(url, download);
  download.catch(() => downloads.delete(url));
  return download;
}

async function downloadScript(url: string, options?: RequestInit): Promise<void> {
  const response = await fetch(url, options);
  // Browsers only store a file in their cache once it has been read to its end.
  await response.arrayBuffer();
  // A hotspot may send its login page in place of any file. Native apps don't always name the type of a script.
  const isPage = response.headers.get('Content-Type')?.includes('html');
  if (!response.ok || isPage) throw new Error(`${url} could not be downloaded: ${response.status}`);
}
