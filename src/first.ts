import { abandonUpdates, applySearchPaths, type ShellFiles } from './core/config/searchPaths.ts';
import { refetchDamagedScripts } from './engine/assets/refetchDamagedScripts.ts';
import { pageStorage, setStorage } from './engine/storage.ts';

/**
 * How long a page may still run after a restart has begun, in milliseconds. The scripts that it was loading fail then,
 * although nothing is wrong with them.
 */
const PAGE_END_TIMEOUT = 1000;

/**
 * Functions of lists that are missing in older browsers, such as the last ones for Windows 7. Without them, tables
 * couldn't show any tiles.
 */
const listFunctions = {
  toReversed(this: unknown[]) {
    return [...this].reverse();
  },
  toSorted(this: unknown[], compare?: (a: unknown, b: unknown) => number) {
    return [...this].sort(compare);
  },
  toSpliced(this: unknown[], ...changes: Parameters<unknown[]['splice']>) {
    const copy = [...this];
    copy.splice(...changes);
    return copy;
  },
  with(this: unknown[], index: number, value: unknown) {
    const copy = [...this];
    copy.splice(index, 1, value);
    return copy;
  },
};
for (const [name, value] of Object.entries(listFunctions)) {
  if (!(name in Array.prototype)) Object.defineProperty(Array.prototype, name, { value });
}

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
    void refetchDamagedScripts(error);
    throw error;
  },
);

/** Starts with the files of the package, now or next time, if an update is in use that can't be loaded. */
function abandonDamagedUpdate(): void {
  const isAbandoned = !!fsUtils && abandonUpdates(fsUtils);
  if (!isAbandoned || isClientLoaded) return;

  applySearchPaths(fsUtils);
  location.reload();
}
