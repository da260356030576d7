import { configHelper } from '../../core/config/ConfigHelper.ts';
import { D } from '../../core/config/D.ts';
import { AdResult } from '../../core/constants/AdResult.ts';
import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { report } from '../../core/events/report.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { announceSilence } from '../messages/silence.ts';
import { type ret_msg, SUCCESS } from '../shell/ShellCalls.ts';

declare module '../../hub.ts' {
  interface Hub {
    thirdAdvertHelper: ThirdAdvertHelper;
  }
}

interface Play {
  /** The shell's messages about it carry this. */
  id: string;
  scene: number;
  isRunning: boolean;
  isRewarded: boolean;
  onSuccess(): void;
  onFailure(result: number): void;
  /** Ends the wait for the shell's next word. */
  stopWaiting: Stop;
}

const PLAY = '6002';
/** What the shell says of an advertisement. */
const Event = { STARTED: '0', FAILED: '1', REWARDED: '7', CLOSED: '9' } as const;
/** A shell that falls silent must not keep the player from his next advertisement. */
const TO_START = 30_000;
const TO_CLOSE = 300_000;
/** Row of `Client_Config`: within so many seconds so many failures earn the reward. */
const PATIENCE_ROW = 25;

/** The advertisements of the native shell, one at a time for each place in the game. */
export class ThirdAdvertHelper {
  /** The last of each place: the shell may still speak of it when it is over. */
  private readonly plays = new Map<number, Play>();
  private lastId = 0;
  private failures = 0;
  private stopCounting: Stop = () => {};

  wake(): Stop {
    return EventHelper.listen(this);
  }

  /** `onFailure` gets an `AdResult`. */
  async getActiveByAdvert(scene: number, onSuccess: () => void, onFailure: (result: number) => void): Promise<void> {
    if (this.plays.get(scene)?.isRunning) {
      log.debug('ad is play, type = ', scene);
      // Told nothing, the asker would wait for ever.
      return onFailure(AdResult.NONE);
    }
    const row = configHelper.getAdConfig(scene);
    const slotId = String(row?.ad_id || 0);
    const id = `ThirdAdvertHelper_${++this.lastId}`;
    const play: Play = { id, scene, isRunning: true, isRewarded: false, onSuccess, onFailure, stopWaiting: () => {} };
    this.plays.set(scene, play);
    this.wait(play, TO_START, Event.FAILED);
    const { code } = await hub.GSdkHelper.advertLoad({ slotId });
    if (!play.isRunning) return;
    if (code !== SUCCESS) return this.miss(play, code);
    this.wait(play, TO_START, Event.FAILED);
    await announceSilence();
    hub.GSdkHelper.advertPlay({ slotId, sceneId: String(row?.ad_scene || 0) }, id);
  }

  @listen_method(EventName.on_platform_msg)
  on_platform_msg({ type, code, info }: ret_msg): void {
    const play = [...this.plays.values()].find(({ id }) => id === info?.advertcallid);
    if (type === PLAY && play) this.hear(play, code);
  }

  private hear(play: Play, code: string): void {
    const { scene } = play;
    if (code === Event.STARTED) {
      this.wait(play, TO_CLOSE, Event.CLOSED);
      hub.AudioHelper.Self?.setBGMVolume(0);
      report('c_ad_start', { scene_type: scene });
    } else if (code === Event.REWARDED) {
      play.isRewarded = true;
      report('c_ad_end', { scene_type: scene, isend: true });
    } else if (code === Event.FAILED || code === Event.CLOSED) {
      hub.AudioHelper.Self?.setBGMVolume(1);
      if (code === Event.FAILED) hub.UiToast.showToast('当前暂无可用的广告，请稍后再试!!!');
      const missed = code === Event.FAILED ? AdResult.NONE : AdResult.CLOSED;
      this.end(play, play.isRewarded ? AdResult.WATCHED : missed);
    }
  }

  /** As if the shell had said it, when it says nothing for so long. */
  private wait(play: Play, ms: number, code: string): void {
    if (!play.isRunning) return;
    play.stopWaiting();
    play.stopWaiting = clock.after(ms, () => this.hear(play, code));
  }

  private end(play: Play, result: number): void {
    if (!play.isRunning) return;
    play.isRunning = false;
    play.stopWaiting();
    if (result === AdResult.WATCHED) play.onSuccess();
    else play.onFailure(result);
  }

  /** There was nothing to load. Who has met with that too often gets the reward all the same. */
  private miss(play: Play, code: string): void {
    const isEarned = code === Event.FAILED && this.isTooMuch();
    this.end(play, isEarned ? AdResult.WATCHED : AdResult.NONE);
    if (isEarned) report('c_ad_frocesuccess', { scene_type: play.scene });
  }

  private isTooMuch(): boolean {
    const [seconds, limit] = D.Client_Config[PATIENCE_ROW]?.globalArry ?? [];
    if (!seconds || !limit) return false;
    if (this.failures === 0) {
      this.stopCounting();
      this.stopCounting = clock.after(seconds * 1000, () => {
        this.failures = 0;
      });
    }
    this.failures++;
    if (this.failures < limit) return false;
    this.failures = 0;
    return true;
  }
}
