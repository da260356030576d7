import { AppConfig } from '../../core/config/AppConfig.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';

/**
 * How often the client finds out whether a check for new versions is due, and the minimum time between two checks, in
 * milliseconds.
 */
const TICK_INTERVAL = 10_000;
const CHECK_INTERVAL = 300_000;

/**
 * Notifies the player when a new version of the hall or of its configuration tables is on the server, but not while
 * they are at a table.
 */
export class HotConfigCheck {
  /** Time of the last check for new versions; null if there was none since the login. */
  private lastCheck: number | null = null;
  private tableVersions: string[] | null = null;
  private stop: Stop = () => {};

  /** Starts checking for new versions. Called again after every login. */
  start(): void {
    this.stop();
    this.lastCheck = null;
    this.stop = clock.every(TICK_INTERVAL, () => void this.checkIfDue());
  }

  /** Checks for new versions if the player is in the hall and the last check was long enough ago. */
  private async checkIfDue(): Promise<void> {
    const now = globalData.getServerTime();
    const isInHall = globalData.loginState && !hub.scenceManager.isInGamesceen();
    const isDue = this.lastCheck === null || now > this.lastCheck + CHECK_INTERVAL;
    if (!isInHall || !isDue) return;

    this.lastCheck = now;
    const hasLoadedControlFile = await hub.GControl.init();
    if (hasLoadedControlFile && isHallOutdated()) {
      eventMananger.sendEvent(EventName.on_new_version, '检测到新版本，请前往更新~');
      return;
    }

    await this.checkTables();
  }

  /** Notifies the player if a configuration table has changed since the first check. */
  private async checkTables(): Promise<void> {
    const currentVersions = await fetchVersions();
    if (!currentVersions) return;

    // On the first check, there is nothing to compare with. The same is true if the last file list didn't contain the
    // table of the rooms, which comes first.
    const knownVersions = this.tableVersions;
    const canCompare = !!knownVersions?.[0];
    if (!canCompare) {
      this.tableVersions = currentVersions;
      return;
    }

    const hasChanged = currentVersions.some((version, index) => version !== knownVersions[index]);
    if (hasChanged) eventMananger.sendEvent(EventName.on_new_version, '检测到有新的游戏内容，请重新登录后进行游戏~');
  }
}

/**
 * Whether a newer hall than the installed one is available and the notice about it is turned on. The operators turn it
 * off by setting `tips` to the text "0"; the number 0 leaves it on.
 */
function isHallOutdated(): boolean {
  const { tips, hall } = hub.GControl;
  const isEnabled = (tips ?? '') === '' || tips === 0 || Number(tips) === 1;
  const installedVersion = storedHallVersion();
  return isEnabled && installedVersion > 1 && Number(hall) > installedVersion;
}

function storedHallVersion(): number {
  try {
    return Number(JSON.parse(storage.get('MODULE_VERSION') ?? '{}').hall) || 0;
  } catch {
    return 0;
  }
}

/**
 * Fetches the versions of the configuration tables that matter while the client runs, with that of the rooms first.
 * Returns null if the file list can't be loaded.
 */
async function fetchVersions(): Promise<string[] | null> {
  const bundleVersions = await hub.remoteAssetsHelper.getConfig();
  if (!bundleVersions) return null;

  const fileVersions = await hub.remoteAssetsHelper.getBundle('ab_config', bundleVersions.ab_config);
  if (!fileVersions) return null;

  const tableNames = [`roomRule_${AppConfig.ApkID}`, 'shopGoods', 'rewardConfig', 'itemList'];
  return tableNames.map((name) => `${fileVersions[name] ?? ''}`);
}
