import { AppConfig } from '../../core/config/AppConfig.ts';
import { toText } from '../../core/config/configLayers.ts';
import { GClipboard, kPassphrase } from '../../core/config/GClipboard.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { parseRemoteJson } from '../../core/tools/remoteJson.ts';
import { files } from '../../engine/assets/files.ts';
import { findPicture } from '../../engine/assets/pictures.ts';
import { clock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';

declare module '../../hub.ts' {
  interface Hub {
    remoteAssetsHelper: RemoteAssetsHelper;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    /** Sent when there is a new version. If the argument is a text, it is shown to the player unchanged. */
    on_new_version: [update: { new_version: boolean; new_config: boolean } | string];
  }
}

/**
 * Contents of the version file. `ver` is the newest version of the application. `cfg_0`, `cfg_1` and so on contain the
 * current number of the version map, one for each environment.
 */
interface VersionFile {
  ver: string;
  beta: string;
  [cfg: `cfg_${number}`]: string | number | undefined;
}
type Versions = Record<string, string | number | undefined>;

/** How long the version map is used before it is fetched again, in milliseconds. */
const VERSION_MAP_LIFETIME = 600_000;
const PICTURE_EXTENSION = /\.(?:png|jpe?g|webp)$/;

/**
 * Loads files from the resource server. Their names contain their version, so a changed file always has a new address.
 */
export class RemoteAssetsHelper {
  check_ver: VersionFile | null = null;
  cfg_main: Versions | null = null;
  cfg_out_time = 0;
  readonly cfg_bundles = new Map<string, Versions>();
  readonly loadingCache = new Map<string, Promise<any>>();

  /** Returns the version file, which isn't fetched again once it has been read. */
  async getConfigVer(): Promise<VersionFile | null> {
    if (this.check_ver) return this.check_ver;

    const file: VersionFile | null = await readJson(`${AppConfig.CHECK_VER}?t=${currentMinute()}`);
    if (!file) return null;

    // Another call may have read the file at the same time.
    if (this.check_ver) announceChanges(this.check_ver, file);
    this.check_ver = file;
    return file;
  }

  /** Returns the version map, which contains the version of each bundle. Null if it can't be loaded. */
  async getConfig(): Promise<Versions | null> {
    const isUpToDate = this.cfg_out_time > clock.now();
    if (this.cfg_main && isUpToDate) return this.cfg_main;
    return this.shareLoad('', () => this.readConfig());
  }

  /**
   * Reads the version map. The name of its file contains a number, which comes from a developer switch or else from the
   * version file. If neither has one, a file without a number is read.
   */
  private async readConfig(): Promise<Versions | null> {
    const versionFile = await this.getConfigVer();
    // The server may send the number 0. As a text, it doesn't count as missing.
    const currentVersion = toText(versionFile?.[`cfg_${AppConfig.ENV}`]);
    const version = GClipboard.passphrase(kPassphrase.StaticVer) || currentVersion;
    const fileName = version ? `ver${version}.json` : `ver.json?t=${currentMinute()}`;
    const versionMap = await readJson(AppConfig.REMOTE_RES + fileName, log.debug, 'no-cache');
    if (!versionMap) return null;

    this.cfg_main = versionMap;
    this.cfg_out_time = clock.now() + VERSION_MAP_LIFETIME;

    return versionMap;
  }

  /** Returns the hash of each file in a bundle. */
  async getBundle(name: string, version: string | number | undefined): Promise<Versions | null> {
    const key = `${name}.${version}`;
    const cached = this.cfg_bundles.get(key);
    if (cached) return cached;

    return this.shareLoad(key, async () => {
      const hashes = await readJson(`${AppConfig.REMOTE_RES}${name}/${key}`, log.error);
      if (hashes) this.cfg_bundles.set(key, hashes);
      return hashes;
    });
  }

  /** Returns a picture, parsed JSON or text, depending on the extension; null if it can't be loaded. */
  async load_res(address: string, ext = '', _asker?: unknown): Promise<any> {
    const localPicture = PICTURE_EXTENSION.test(ext) && findPicture(address);
    if (localPicture) return localPicture;

    const url = await this.load_url(address, ext);
    if (!url) return null;

    const readOrNull = () =>
      readFile(url, ext).catch((error) => {
        log.debug('load', url, error);
        return null;
      });

    return this.shareLoad(url, readOrNull);
  }

  /** If the same file is already loading, returns the result of that load instead of starting another one. */
  private shareLoad<T>(key: string, startLoad: () => Promise<T>): Promise<T> {
    const runningLoad = this.loadingCache.get(key);
    if (runningLoad) return runningLoad;

    const load = startLoad().finally(() => this.loadingCache.delete(key));
    this.loadingCache.set(key, load);
    return load;
  }

  /** Returns the current address of a file; empty if it can't be determined. */
  async load_url(address: string, ext = ''): Promise<string> {
    const versions = await this.getConfig();
    const separatorIndex = address.indexOf('://');
    if (!versions || separatorIndex < 0) return '';

    const bundle = address.slice(0, separatorIndex);
    const path = address.slice(separatorIndex + '://'.length);

    // The version of the bundle leads to a list of its files, which contains the hash of each file.
    const version = versions[bundle];
    const hashes = version === undefined ? null : await this.getBundle(bundle, version);
    if (!hashes) {
      log.debug(`bundlecfg path = ${address} not found`);
      return '';
    }

    const hash = hashes[path];
    if (hash === undefined) {
      log.debug(`remote file path = ${address} bname: ${bundle} bver: ${version} rname: ${path} ver not found`);
      return '';
    }

    return `${AppConfig.REMOTE_RES}${bundle}/${path}.${hash}${ext}`;
  }
}

/** Added to addresses whose files can change, so that the browser's cache keeps them for one minute at most. */
const currentMinute = () => Math.floor(clock.now() / 60_000);

/** Returns a picture, parsed JSON or text, depending on the extension. */
function readFile(url: string, ext: string): Promise<unknown> {
  if (PICTURE_EXTENSION.test(ext)) return files.picture(url);
  if (ext === '.json') return files.text(url).then(parseRemoteJson);
  return files.text(url);
}

/** Returns null if the file can't be loaded or isn't JSON. */
async function readJson(url: string, writeLog = log.debug, cache?: RequestCache): Promise<any> {
  try {
    return parseRemoteJson(await files.text(url, cache));
  } catch (error) {
    writeLog('load', url, error);
    return null;
  }
}

/**
 * Announces a newer version of the application or a changed version map. Called if two calls have read the version file
 * at the same time, because the file may have changed between them.
 */
function announceChanges(previous: VersionFile, current: VersionFile): void {
  const new_version = Number(current.ver) > Number(AppConfig.VERSION);

  const configKey = `cfg_${AppConfig.ENV}` as const;
  const currentConfig = toText(current[configKey]);
  const new_config = !!currentConfig && currentConfig !== toText(previous[configKey]);

  if (new_version || new_config) eventMananger.sendEvent(EventName.on_new_version, { new_version, new_config });
}
