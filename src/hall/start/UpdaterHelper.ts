import { AppConfig } from '../../core/config/AppConfig.ts';
import { parseNumber } from '../../core/config/configLayers.ts';
import { GClipboard, kPassphrase } from '../../core/config/GClipboard.ts';
import { retryAbandonedUpdate, wasAbandoned } from '../../core/config/searchPaths.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { refetch } from '../../engine/assets/refetchScripts.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { type ControlRecord, controlFile, fetchRecord } from './ControlData.ts';
import { isWebAddress } from './openPage.ts';
import { readManifest, shellUpdates } from './shellUpdates.ts';
import { type UpdateProgress, Updater } from './Updater.ts';
import { maintenanceAddress, requirementsOf } from './updateCheck.ts';

/** Screen that shows the update check at the start of the client. `UpdaterHelper` calls these methods. */
export interface UpdateScreen {
  /**
   * Called if the device is offline, or if the control file or the description of a required app package can't be
   * loaded. `suffix` is appended to the error message. If it is empty, the start has stopped here; otherwise the client
   * starts anyway.
   */
  onGetConfigFailed(suffix: string): void;
  onServerMaintain(page: string): void;
  onForceUpdate(description: ControlRecord): void;
  onStartUpdate(description: ControlRecord | null): void;
  updateProgress(progress: UpdateProgress): void;
  onUpdateFailed(): void;
  onUpdateSuccess(): void;
  /**
   * Called when the update check allows the start to continue. `isUpdated` is true if the client has to restart first.
   */
  onUpdateOver(isUpdated: boolean): void;
}

/**
 * Storage key of the latest version for which the client has restarted without downloading anything. The server may
 * keep announcing a version that its files never reach, and without this key the client would restart again and again.
 */
const RESTARTED_KEY = 'HOT_RESTARTED';

/** Maximum time for reading all scripts of an update from the device again, in milliseconds. */
const SCRIPTS_TIMEOUT = 20_000;

const TEST_ENVIRONMENTS = [0, 1];

/** Decides at the start whether a module needs an update or is under maintenance, before the player may sign in. */
export class UpdaterHelper {
  private description: ControlRecord | null = null;
  private isDownloaded = false;
  private readonly updater: Updater | null;

  constructor(
    private readonly module: string,
    private readonly screen: UpdateScreen,
  ) {
    const shell = shellUpdates();
    const packaged = shell && readManifest(`src/hot-update/${module}.json`);
    const listener = {
      start: () => screen.onStartUpdate(this.description),
      progress: (progress: UpdateProgress) => screen.updateProgress(progress),
      failed: () => screen.onUpdateFailed(),
      success: () => {
        this.isDownloaded = true;
        screen.onUpdateSuccess();
      },
      over: (announcedVersion: number) => void this.finish(announcedVersion),
    };
    this.updater = shell && new Updater(module, shell, listener, packaged ?? undefined);
  }

  /**
   * Checks what the operators' control file prescribes, and tells the screen how the start goes on. `preset` holds the
   * contents of the file if the host page has already passed them.
   */
  async start(preset?: ControlRecord | null): Promise<void> {
    this.updater?.createLocalDynamicManifest();

    const hasControlFile = (await isOnline()) && (await hub.GControl.init(preset));
    if (!hasControlFile) {
      this.screen.onGetConfigFailed('');
      return;
    }

    const { maintenancePage, minVersionCode, moduleVersion } = this.readRequirements();
    const isExcludedFromUpdates = moduleVersion === null;
    if (isExcludedFromUpdates) {
      this.screen.onUpdateOver(false);
      return;
    }

    const isUnderMaintenance = maintenancePage > 0;
    if (isUnderMaintenance) {
      this.screen.onServerMaintain(maintenanceAddress(maintenancePage));
      return;
    }

    const mustReplacePackage = await this.startPackageUpdate(minVersionCode);
    if (mustReplacePackage) return;

    // Only download new files for the installed app package if the package itself doesn't have to be replaced.
    const isDownloading = await this.startHotUpdate(moduleVersion);
    if (!isDownloading) this.screen.onUpdateOver(false);
  }

  /** Reads from the control file what it prescribes for this module. Developers can set other versions. */
  private readRequirements() {
    const developerSwitches = {
      update: GClipboard.passphrase(kPassphrase.Update),
      hot: GClipboard.passphrase(this.module.toUpperCase()),
    };
    return requirementsOf(hub.GControl, this.module, AppConfig.versionCode, developerSwitches);
  }

  /**
   * Asks the player to replace an app package that is too old. Returns false if the start can continue with the
   * installed one.
   */
  private async startPackageUpdate(minVersionCode: number): Promise<boolean> {
    // A web page is always up to date, so only installed packages are replaced.
    const isOutdated = env.native && AppConfig.versionCode < minVersionCode;
    if (!isOutdated) return false;

    const description = await fetchRecord(controlFile(`update_${minVersionCode}.json`));
    if (!description) {
      this.screen.onGetConfigFailed('!');
      return false;
    }

    this.screen.onForceUpdate({ ...description, ver: minVersionCode });

    return true;
  }

  /** Starts downloading the newer files of the module. Returns false if there is nothing to download. */
  private async startHotUpdate(hotVersion: number): Promise<boolean> {
    const { updater } = this;
    const shell = shellUpdates();
    if (!updater || !shell) return false;

    // Without downloaded files, the client runs the version that came with the app package.
    const hasDownloads = shell.exists(`${updater.folder}/project.manifest`);
    if (!hasDownloads) {
      const packagedManifest = readManifest(`src/hot-update/${this.module}.json`);
      updater.setHotVersion(Number(packagedManifest?.version) || 0);
    }

    const isUpToDate = updater.getHotVersion() >= hotVersion;
    if (isUpToDate) {
      retryAbandonedUpdate();
      return false;
    }

    log.info('update', this.module, hotVersion);
    this.description = await fetchRecord(controlFile(`${this.module}_${hotVersion}.json`));
    updater.setRemoteVersion(hotVersion);
    updater.prepareRemoteUrlAndCheckUpdate(this.packageRoot(hotVersion));

    return true;
  }

  /** Returns the address from which the version is downloaded. */
  private packageRoot(hotVersion: number): string {
    // In test environments, developers can set another address.
    const isTesting = TEST_ENVIRONMENTS.includes(parseNumber(globalData.START_INFO?.env) ?? -1);
    const testUrl = isTesting ? GClipboard.passphrase(`${this.module.toUpperCase()}URL`) : undefined;
    if (isWebAddress(testUrl)) return testUrl;

    // The operators can set another address in the description of the version.
    const describedUrl = this.description?.url;
    if (isWebAddress(describedUrl)) return describedUrl;

    const platformFolder = env.os === 'ios' ? 'res-ios' : 'res';
    return `${AppConfig.CDN_PROJ}/${platformFolder}/${this.module}/${hotVersion}/`;
  }

  /** Ends the update check once nothing is left to download. The client may have to restart to use the new version. */
  private async finish(announcedVersion: number): Promise<void> {
    if (this.isDownloaded) {
      if (wasAbandoned()) await this.refetchDownloadedScripts();
      this.screen.onUpdateOver(true);
      return;
    }

    // Nothing was downloaded, although a newer version has been announced. Restart once for it, but not at every start.
    const hasRestartedForVersion = storage.get(RESTARTED_KEY) === `${announcedVersion}`;
    storage.set(RESTARTED_KEY, `${announcedVersion}`);
    this.screen.onUpdateOver(!hasRestartedForVersion);
  }

  /** Replaces the copies that the web view has kept of scripts, because some of them are from the damaged download. */
  private async refetchDownloadedScripts(): Promise<void> {
    const manifest = readManifest(`${this.updater?.folder}/project.manifest`);
    const scripts = Object.keys(manifest?.assets ?? {}).filter((name) => name.endsWith('.js'));
    await refetch(
      scripts.map((name) => `/${name}`),
      SCRIPTS_TIMEOUT,
    );
  }
}

/** Returns false if the native shell reports no network connection, or nothing at all. */
async function isOnline(): Promise<boolean> {
  if (!env.native || env.os === 'windows') return true;
  const response = await hub.GSdkHelper.getNetType();
  return !!response && `${response.networktype}` !== '0';
}
