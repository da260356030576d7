import { AppConfig } from '../../core/config/AppConfig.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';

const TICK = 10_000;
const PAUSE = 300_000;

/**
 * Notifies the player when a new version of the hall or of its configuration tables is on the server, but not while
 * they are at a table.
 */
export class HotConfigCheck {
  private last = -1;
  private marks: string[] | null = null;
  private stop: Stop = () => {};

  /** Called again after every login. */
  start(): void {
    this.stop();
    this.last = -1;
    this.stop = clock.every(TICK, () => void this.tick());
  }

  private async tick(): Promise<void> {
    const now = globalData.getServerTime();
    if (!globalData.loginState || hub.scenceManager.isInGamesceen()) return;
    if (this.last >= 0 && now <= this.last + PAUSE) return;
    this.last = now;
    if ((await hub.GControl.init()) && hallIsOld()) {
      eventMananger.sendEvent(EventName.on_new_version, '检测到新版本，请前往更新~');
      return;
    }
    const marks = await tableMarks();
    if (!marks) return;
    const [rooms] = this.marks ?? [];
    if (rooms && marks.some((mark, i) => mark !== this.marks![i])) {
      eventMananger.sendEvent(EventName.on_new_version, '检测到有新的游戏内容，请重新登录后进行游戏~');
    } else {
      this.marks = marks;
    }
  }
}

/**
 * Whether the installed hall is outdated. Operators can turn the notice off by setting `tips` to a value other than 1,
 * such as "0".
 */
function hallIsOld(): boolean {
  const { tips, hall } = hub.GControl;
  const wanted = tips === undefined || tips === '' || tips === 0 || Number(tips) === 1;
  const local = storedHallVersion();
  return wanted && local > 1 && Number(hall) > local;
}

function storedHallVersion(): number {
  try {
    return Number(JSON.parse(storage.get('MODULE_VERSION') ?? '{}').hall) || 0;
  } catch {
    return 0;
  }
}

/** Versions of the configuration tables that matter while the client runs; null if the file list can't be loaded. */
async function tableMarks(): Promise<string[] | null> {
  const versions = await hub.remoteAssetsHelper.getConfig();
  const files = versions && (await hub.remoteAssetsHelper.getBundle('ab_config', versions.ab_config));
  if (!files) return null;
  return [`roomRule_${AppConfig.ApkID}`, 'shopGoods', 'rewardConfig', 'itemList'].map((name) => `${files[name] ?? ''}`);
}
