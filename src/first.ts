import './engine/listFunctions.ts';
import './engine/olderBrowsers.ts';
import { abandonUpdates, applySearchPaths, type ShellFiles } from './core/config/searchPaths.ts';
import { refetchClient, refetchDamagedScripts } from './engine/assets/refetchScripts.ts';
import { pageStorage, setStorage } from './engine/storage.ts';

/**
 * How long a page may still run after a restart has begun, in milliseconds. The scripts that it was loading fail then,
 * although nothing is wrong with them.
 */
const PAGE_END_TIMEOUT = 1000;

// Must run before any file of the client is read. Otherwise the files of an update can't take precedence over those of
// the package.
setStorage(pageStorage());
const { fsUtils } = globalThis as { fsUtils?: ShellFiles };
applySearchPaths(fsUtils);

let isClientLoaded = false;
addEventListener('vite:preloadError', () => setTimeout(abandonDamagedUpdate, PAGE_END_TIMEOUT));
import('./main.ts').then(
  () => {
    isClientLoaded = true;
  },
  (error) => {
    const refetched = Promise.all([refetchClient(), refetchDamagedScripts(error)]);
    void refetched.then(() => setTimeout(offerRetry, PAGE_END_TIMEOUT));
    throw error;
  },
);

/** Shows the page's link for trying again, which otherwise appears much later. */
function offerRetry(): void {
  for (const element of document.querySelectorAll<HTMLElement>('#loading *')) element.style.visibility = 'visible';
}

/** Starts with the files of the package, now or next time, if an update is in use that can't be loaded. */
function abandonDamagedUpdate(): void {
  const isAbandoned = !!fsUtils && abandonUpdates(fsUtils);
  if (!isAbandoned || isClientLoaded) return;

  applySearchPaths(fsUtils);
  location.reload();
}
