import { AppConfig } from '../../core/config/AppConfig.ts';
import { parseNumber } from '../../core/config/configLayers.ts';
import { GClipboard, kPassphrase } from '../../core/config/GClipboard.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { env } from '../../engine/env.ts';
import { log } from '../../engine/log.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { type ControlRecord, controlFile, fetchRecord } from './ControlData.ts';
import { isWebAddress } from './openPage.ts';
import { type Manifest, shellUpdates } from './shellUpdates.ts';
import { type UpdateProgress, Updater } from './Updater.ts';
import { maintenancePage, requirementsOf } from './updateCheck.ts';

/** Callbacks of the update screen. */
export interface UpdateScreen {
  /**
   * Called when something that the check needs can't be loaded. `suffix` is appended to the message; unless it is
   * empty, the start continues.
   */
  onGetConfigFailed(suffix: string): void;
  onServerMaintain(page: string): void;
  onForceUpdate(description: ControlRecord): void;
  onStartUpdate(description: ControlRecord | null): void;
  updateProgress(progress: UpdateProgress): void;
  onUpdateFailed(): void;
  onUpdateSuccess(): void;
  onUpdateOver(updated: boolean): void;
}

/**
 * Storage key of the announced version after which the client last restarted although nothing was new. The server may
 * keep announcing a version that its package never reaches, so the client restarts only once for it.
 */
const RESTARTED_KEY = 'HOT_RESTARTED';

/** Decides at the start whether a module needs an update or is under maintenance, before the player may sign in. */
export class UpdaterHelper {
  private description: ControlRecord | null = null;
  private isDownloaded = false;
  private readonly updater: Updater | null;

  constructor(
    private readonly module: string,
    private readonly screen: UpdateScreen,
  ) {
    const shell = shellUpdates.current;
    const packaged = shell && readManifest(`src/hot-update/${module}.json`);
    const listener = {
      start: () => screen.onStartUpdate(this.description),
      progress: (progress: UpdateProgress) => screen.updateProgress(progress),
      failed: () => screen.onUpdateFailed(),
      success: () => {
        this.isDownloaded = true;
        screen.onUpdateSuccess();
      },
      over: (_updated: boolean, version: number) => this.over(version),
    };
    this.updater = shell && new Updater(module, shell, listener, packaged ?? undefined);
  }

  /** `preset` holds the contents of the control file if the host page has already passed them. */
  async start(preset?: ControlRecord | null): Promise<void> {
    this.updater?.createLocalDynamicManifest();
    if (env.native && env.os !== 'windows') {
      const response = await hub.GSdkHelper.getNetType();
      if (!response || `${response.networktype}` === '0') {
        this.screen.onGetConfigFailed('');
        return;
      }
    }
    const control = hub.GControl;
    if (!(await control.init(preset))) {
      this.screen.onGetConfigFailed('');
      return;
    }
    const required = requirementsOf(control, this.module, AppConfig.versionCode, {
      update: GClipboard.passphrase(kPassphrase.Update),
      hot: GClipboard.passphrase(this.module.toUpperCase()),
    });
    if (required.hot === null) this.screen.onUpdateOver(false);
    else if (required.maintenance > 0) this.screen.onServerMaintain(maintenancePage(required.maintenance));
    else if (!(await this.mustReplacePackage(required.forced)) && !(await this.startUpdate(required.hot)))
      this.screen.onUpdateOver(false);
  }

  private async mustReplacePackage(minVersionCode: number): Promise<boolean> {
    // A web page is always up to date, so only installed packages are replaced.
    if (!env.native || AppConfig.versionCode >= minVersionCode) return false;
    const description = await fetchRecord(controlFile(`update_${minVersionCode}.json`));
    if (description) this.screen.onForceUpdate({ ...description, ver: minVersionCode });
    else this.screen.onGetConfigFailed('!');
    return !!description;
  }

  private async startUpdate(hotVersion: number): Promise<boolean> {
    const { updater } = this;
    const shell = shellUpdates.current;
    if (!updater || !shell) return false;
    if (!shell.exists(`${updater.folder}/project.manifest`)) {
      updater.setHotVersion(Number(readManifest(`src/hot-update/${this.module}.json`)?.version) || 0);
    }
    if (updater.getHotVersion() >= hotVersion) return false;
    log.info('update', this.module, hotVersion);
    this.description = await fetchRecord(controlFile(`${this.module}_${hotVersion}.json`));
    updater.setRemoteVersion(hotVersion);
    updater.prepareRemoteUrlAndCheckUpdate(this.packageRoot(hotVersion));
    return true;
  }

  private packageRoot(hotVersion: number): string {
    const isTesting = [0, 1].includes(parseNumber(globalData.START_INFO?.env) ?? -1);
    const testUrl = isTesting ? GClipboard.passphrase(`${this.module.toUpperCase()}URL`) : undefined;
    const describedUrl = this.description?.url;
    const root = [testUrl, describedUrl].find(isWebAddress);
    return root ?? `${AppConfig.CDN_PROJ}/${env.os === 'ios' ? 'res-ios' : 'res'}/${this.module}/${hotVersion}/`;
  }

  private over(version: number): void {
    const isNew = this.isDownloaded || storage.get(RESTARTED_KEY) !== `${version}`;
    if (!this.isDownloaded) storage.set(RESTARTED_KEY, `${version}`);
    this.screen.onUpdateOver(isNew);
  }
}

function readManifest(path: string): Manifest | null {
  const shell = shellUpdates.current;
  try {
    return shell?.exists(path) ? JSON.parse(shell.readText(path)) : null;
  } catch {
    return null;
  }
}
