import { AppConfig } from '../../core/config/AppConfig.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';

const TICK_INTERVAL = 10_000;
const CHECK_INTERVAL = 300_000;

/**
 * Notifies the player when a new version of the hall or of its configuration tables is on the server, but not while
 * they are at a table.
 */
export class HotConfigCheck {
  private lastCheck = -1;
  private tableVersions: string[] | null = null;
  private stop: Stop = () => {};

  /** Called again after every login. */
  start(): void {
    this.stop();
    this.lastCheck = -1;
    this.stop = clock.every(TICK_INTERVAL, () => void this.tick());
  }

  private async tick(): Promise<void> {
    const now = globalData.getServerTime();
    if (!globalData.loginState || hub.scenceManager.isInGamesceen()) return;
    if (this.lastCheck >= 0 && now <= this.lastCheck + CHECK_INTERVAL) return;
    this.lastCheck = now;
    if ((await hub.GControl.init()) && isHallOutdated()) {
      eventMananger.sendEvent(EventName.on_new_version, '检测到新版本，请前往更新~');
      return;
    }
    const tableVersions = await fetchVersions();
    if (!tableVersions) return;
    const [rooms] = this.tableVersions ?? [];
    if (rooms && tableVersions.some((version, i) => version !== this.tableVersions![i])) {
      eventMananger.sendEvent(EventName.on_new_version, '检测到有新的游戏内容，请重新登录后进行游戏~');
    } else {
      this.tableVersions = tableVersions;
    }
  }
}

/**
 * Whether the installed hall is outdated. Operators can turn this notice off by setting `tips` to the text "0"; it
 * stays on if `tips` is 1, empty, missing or the number 0.
 */
function isHallOutdated(): boolean {
  const { tips, hall } = hub.GControl;
  const isEnabled = tips === undefined || tips === '' || tips === 0 || Number(tips) === 1;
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

/** Versions of the configuration tables that matter while the client runs; null if the file list can't be loaded. */
async function fetchVersions(): Promise<string[] | null> {
  const versions = await hub.remoteAssetsHelper.getConfig();
  const files = versions && (await hub.remoteAssetsHelper.getBundle('ab_config', versions.ab_config));
  if (!files) return null;
  return [`roomRule_${AppConfig.ApkID}`, 'shopGoods', 'rewardConfig', 'itemList'].map((name) => `${files[name] ?? ''}`);
}
