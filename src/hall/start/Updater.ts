import { log } from '../../engine/log.ts';
import { storage } from '../../engine/storage.ts';
import {
  type AssetsManager,
  isFileName,
  isNewer,
  type Manifest,
  readManifest,
  type ShellUpdates,
  type UpdateEvent,
} from './shellUpdates.ts';

const VERSIONS_KEY = 'MODULE_VERSION';
const PATHS_KEY = 'SEARCH_PATH';
/** Literal text used as a placeholder until the manifest gets a real address. */
const PLACEHOLDER = `\${placeholder}`;
const MAX_RETRIES = 3;

const placeholderUrls = {
  packageUrl: `${PLACEHOLDER}/`,
  remoteManifestUrl: `${PLACEHOLDER}/project.manifest`,
  remoteVersionUrl: `${PLACEHOLDER}/version.manifest`,
};
const EMPTY_MANIFEST: Manifest = { ...placeholderUrls, version: '0', assets: {}, searchPaths: [], md5: '' };

export interface UpdateProgress {
  /** Progress of the download, from 0 to 1. */
  percent: number;
  downloadedFiles: number;
  downloadedBytes: number;
  totalFiles: number;
  totalBytes: number;
}

interface UpdaterListener {
  start(): void;
  progress(progress: UpdateProgress): void;
  failed(): void;
  success(): void;
  /** Called when the update has ended without an error, whether or not anything was downloaded. */
  over(announcedVersion: number): void;
}

/**
 * Downloads newer files of a module into the shell's storage, where the shell then looks before it uses the packaged
 * files.
 */
export class Updater {
  /** The version that the operators' control file announces; -1 if unknown. */
  private remoteVersion = -1;
  private failCount = 0;
  private totals = { totalFiles: 0, totalBytes: 0 };
  private readonly manager: AssetsManager;

  constructor(
    private readonly module: string,
    private readonly shell: ShellUpdates,
    private readonly listener: UpdaterListener,
    private readonly packagedManifest: Manifest = EMPTY_MANIFEST,
  ) {
    this.manager = shell.manager(this.folder, isNewer, isFileName);
  }

  /** Folder for the module's downloads. */
  get folder(): string {
    return `${this.shell.writablePath}remote-${this.module}`;
  }

  private get manifestFile(): string {
    return `${this.shell.writablePath}${this.module}.manifest`;
  }

  getHotVersion(): number {
    return readVersions()[this.module] ?? 0;
  }

  setHotVersion(version: number): void {
    storage.set(VERSIONS_KEY, JSON.stringify({ ...readVersions(), [this.module]: version }));
  }

  setRemoteVersion(version: number): void {
    this.remoteVersion = version;
  }

  /**
   * Stores the module's manifest (its list of files), unless it is still there from an earlier start. Its addresses are
   * left open, because each new version is downloaded from another address.
   */
  createLocalDynamicManifest(): void {
    const isFirstStart = !(this.module in readVersions());
    // The player or the system may have deleted the app's files.
    if (isFirstStart || !this.shell.exists(this.manifestFile)) {
      this.shell.writeText(this.manifestFile, JSON.stringify({ ...this.packagedManifest, ...placeholderUrls }));
    }
    if (isFirstStart) this.setHotVersion(Number(this.packagedManifest.version) || 0);
  }

  /**
   * Compares the module's files with the package at `root`, which must end in "/", and downloads those that are newer
   * there.
   */
  prepareRemoteUrlAndCheckUpdate(root: string): void {
    let manifest: Manifest;
    try {
      manifest = JSON.parse(this.shell.readText(this.manifestFile));
    } catch (error) {
      log.warn('update', this.module, error);
      this.fail();
      return;
    }

    const addresses = {
      packageUrl: root,
      remoteManifestUrl: `${root}project.manifest`,
      remoteVersionUrl: `${root}version.manifest`,
    };

    this.manager.loadLocal({ ...manifest, ...addresses }, this.folder);
    this.manager.check((event) => this.onCheckEvent(event, manifest));
  }

  /** Handles the result of the comparison, and starts the download if there are newer files. */
  private onCheckEvent(event: UpdateEvent, localManifest: Manifest): void {
    switch (event.kind) {
      case 'noLocalManifest':
      case 'manifestFailed':
        this.fail();
        break;
      case 'upToDate':
        this.manager.release();
        this.storePaths(false);
        this.setHotVersion(this.installedVersion(localManifest));
        this.listener.over(this.remoteVersion);
        break;
      case 'newVersion':
        this.totals = { totalFiles: event.totalFiles, totalBytes: event.totalBytes };
        this.failCount = 0;
        this.listener.start();
        this.manager.update((next) => this.onUpdateEvent(next, localManifest));
        break;
      case 'finished':
        this.reportSuccess(localManifest);
    }
  }

  /** Handles the events of the download. */
  private onUpdateEvent(event: UpdateEvent, localManifest: Manifest): void {
    switch (event.kind) {
      case 'noLocalManifest':
      case 'manifestFailed':
        this.fail();
        break;
      case 'progress':
        this.listener.progress({ ...event, percent: event.percent || 0, ...this.totals });
        break;
      case 'fileFailed':
        log.warn('update', event.file, event.message);
        break;
      case 'upToDate':
        this.finish();
        break;
      case 'finished':
        this.reportSuccess(localManifest);
        break;
      case 'passFailed':
        // All files have been tried, but some of them couldn't be downloaded.
        this.failCount++;
        if (this.failCount <= MAX_RETRIES) this.manager.retry();
        else this.fail();
    }
  }

  /**
   * Returns the version of the files on the device. Those from an earlier update may be newer than those of the package,
   * because they stay on the device when the player installs a new package.
   */
  private installedVersion(localManifest: Manifest): number {
    const downloadedManifest = readManifest(`${this.folder}/project.manifest`);
    return Math.max(versionOf(localManifest), versionOf(downloadedManifest));
  }

  private reportSuccess(localManifest: Manifest): void {
    this.listener.success();
    const isVersionKnown = this.remoteVersion !== -1;
    this.setHotVersion(isVersionKnown ? this.remoteVersion : this.installedVersion(localManifest));
    this.finish();
  }

  private finish(): void {
    this.manager.release();
    this.storePaths(true);
    this.listener.over(this.remoteVersion);
  }

  private fail(): void {
    this.manager.release();
    this.listener.failed();
  }

  /** Stores the folders in which the shell looks for files at the next start. `shouldApply` also uses them now. */
  private storePaths(shouldApply: boolean): void {
    const paths = this.shell.searchPaths();
    storage.set(PATHS_KEY, JSON.stringify(paths));
    if (shouldApply) this.shell.setSearchPaths(paths);
  }
}

const versionOf = (manifest: Manifest | null): number => Number.parseInt(manifest?.version ?? '', 10) || 0;

/** Returns the installed version of each module. */
function readVersions(): Record<string, number> {
  try {
    return JSON.parse(storage.get(VERSIONS_KEY) ?? '{}');
  } catch (error) {
    log.warn(VERSIONS_KEY, error);
    return {};
  }
}
