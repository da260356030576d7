import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { storage } from '../../engine/storage.ts';

/** File functions of the native shell. All of them are synchronous. */
export interface ShellFiles {
  /** Folder for downloaded files; ends in "/". */
  writablePath: string;
  exists(path: string): boolean;
  readText(path: string): string;
  writeText(path: string, text: string): void;
  /** Sets the complete list of folders that are searched for files, in this order. */
  setSearchPaths(folders: string[]): void;
}

/** File that describes the installed package; an update never replaces it. */
const DESCRIPTION_FILE = 'src/hot-update/app.json';
/** Storage key of the `MODULE_VERSION` that was abandoned last because it was damaged. */
const ABANDONED_KEY = 'ABANDONED_VERSION';
/** Storage key that is set if the abandoned version should be downloaded again. */
const RETRY_KEY = 'RETRY_ABANDONED_VERSION';

/**
 * Decides, before anything else is loaded, whether files of earlier updates take precedence over those of the package.
 * A newly installed package starts without them. If anything is unreadable, the files of the package are used.
 */
export function applySearchPaths(files?: ShellFiles): void {
  if (!env.native) log.info('can not found fsUtils class');
  if (!env.native || !files) return;

  try {
    applyStoredPaths(files);
  } catch (error) {
    log.warn('[application] search paths', error);
  }
}

/**
 * Called when a script can't be loaded. If updates are in use, one of their files is missing or damaged and would stop
 * every start, so the next start uses the files of the package. The same version is downloaded once more by the start
 * after that. If it is damaged again, the player keeps the package's version until a newer one is published, because the
 * download would otherwise be repeated again and again. Returns false if there is no update.
 */
export function abandonUpdates(files: ShellFiles): boolean {
  const folders = readStoredFolders();
  const updates = folders.filter((folder) => folder.startsWith(files.writablePath));
  if (!updates.length) return false;

  storage.set('SEARCH_PATH', JSON.stringify(folders.filter((folder) => !updates.includes(folder))));
  // Without the update's list of files, the next download replaces all of them.
  for (const folder of updates) files.writeText(`${folder}/project.manifest`, '{}');

  if (!wasAbandoned()) {
    storage.set(ABANDONED_KEY, storage.get('MODULE_VERSION') ?? '{}');
    storage.set(RETRY_KEY, '1');
  }

  return true;
}

/**
 * Called when the client has started without an update. If the last one was abandoned, the next start downloads it
 * again.
 */
export function retryAbandonedUpdate(): void {
  const mustRetry = wasAbandoned() && storage.get(RETRY_KEY) !== null;
  if (mustRetry) storage.set('MODULE_VERSION', '{}');
  storage.remove(RETRY_KEY);
}

/** True if the version that was downloaded last has been abandoned before. */
export function wasAbandoned(): boolean {
  return storage.get(ABANDONED_KEY) === storage.get('MODULE_VERSION');
}

/**
 * Searches the stored folders of earlier updates for files first, unless a new package was installed after them. Throws
 * an error if the package's description or the stored list is unreadable.
 */
function applyStoredPaths(files: ShellFiles): void {
  const hasDescription = files.exists(DESCRIPTION_FILE);
  log.info('result:', hasDescription);
  if (!hasDescription) return;

  const description = JSON.parse(files.readText(DESCRIPTION_FILE));
  // `log.info` would hide these lines, because the log level is only set later during the start.
  const logDebug = (...parts: unknown[]) => description.debug && log.write('info', parts);
  logDebug('[application] app_meta:', JSON.stringify(description));

  const buildTime = description.time;
  if (typeof buildTime !== 'number') throw new Error(`no build time in ${DESCRIPTION_FILE}`);

  const storedTime = storage.get('BUILD_TIME');
  logDebug('[application] localStorage buildTime:', storedTime);

  const isNewPackage = Number.parseInt(storedTime ?? '', 10) !== buildTime;
  if (isNewPackage) {
    logDebug('[application] first install or change package');
    discardUpdates(buildTime);
    return;
  }

  logDebug('[application] hot update');
  const folders = readStoredFolders();
  if (folders.length) files.setSearchPaths(folders);
}

/** Removes the records of earlier updates, and remembers which package they would now belong to. */
function discardUpdates(buildTime: number): void {
  storage.set('BUILD_TIME', String(buildTime));
  storage.remove('SEARCH_PATH');
  storage.remove(ABANDONED_KEY);
  storage.set('MODULE_VERSION', '{}');
}

function readStoredFolders(): string[] {
  const folders = JSON.parse(storage.get('SEARCH_PATH') ?? '[]');
  const isValid = Array.isArray(folders) && folders.every((folder) => typeof folder === 'string');
  if (!isValid) throw new Error('stored search paths are no list of folders');
  return folders;
}
