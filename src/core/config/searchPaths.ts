import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { storage } from '../../engine/storage.ts';

/** File functions of the native shell. All of them are synchronous. */
export interface ShellFiles {
  exists(path: string): boolean;
  readText(path: string): string;
  /** Sets the complete list of folders that are searched for files, in this order. */
  setSearchPaths(folders: string[]): void;
}

/** Describes the installed package; an update never replaces it. */
const DESCRIPTION = 'src/hot-update/app.json';

/**
 * Decides, before anything else is loaded, whether files of earlier updates take precedence over those of the package.
 * A newly installed package starts without them. If anything is unreadable, the files of the package are used.
 */
export function settleSearchPaths(files?: ShellFiles): void {
  if (!env.native) log.info('can not found fsUtils class');
  if (!env.native || !files) return;
  try {
    settle(files);
  } catch (error) {
    log.warn('[application] search paths', error);
  }
}

function settle(files: ShellFiles): void {
  const found = files.exists(DESCRIPTION);
  log.info('result:', found);
  if (!found) return;
  const description = JSON.parse(files.readText(DESCRIPTION));
  const say = (...parts: unknown[]) => description.debug && log.info(...parts);
  say('[application] app_meta:', JSON.stringify(description));
  const { time } = description;
  if (typeof time !== 'number') throw new Error(`no build time in ${DESCRIPTION}`);

  const buildTime = storage.get('BUILD_TIME');
  say('[application] localStorage buildTime:', buildTime);
  if (Number.parseInt(buildTime ?? '', 10) !== time) {
    say('[application] first install or change package');
    storage.set('BUILD_TIME', String(time));
    storage.remove('SEARCH_PATH');
    storage.set('MODULE_VERSION', '{}');
    return;
  }
  say('[application] hot update');
  const folders = JSON.parse(storage.get('SEARCH_PATH') ?? '[]');
  if (!Array.isArray(folders) || folders.some((folder) => typeof folder !== 'string')) {
    throw new Error('stored search paths are no list of folders');
  }
  if (folders.length) files.setSearchPaths(folders);
}
