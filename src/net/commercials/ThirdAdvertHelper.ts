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
  /** Sent back with the shell's messages about this advertisement. */
  id: string;
  scene: number;
  isRunning: boolean;
  isRewarded: boolean;
  onSuccess(): void;
  onFailure(result: number): void;
  /** Stops waiting for the shell's next message. */
  stopWaiting: Stop;
}

const AD_MESSAGE = '6002';
/** Codes of the shell's messages about an advertisement. */
const ShellCode = { STARTED: '0', FAILED: '1', REWARDED: '7', CLOSED: '9' } as const;
/** How long to wait for the shell, in milliseconds, so that a missing message doesn't block the next advertisement. */
const START_TIMEOUT = 30_000;
const CLOSE_TIMEOUT = 300_000;
/**
 * Row of `Client_Config` with a time in seconds and a number of failures. If this many advertisements fail to load
 * within that time, the player gets the reward anyway.
 */
const FAILURE_LIMIT_ROW = 25;

/** The native shell's advertisements, one at a time for each place in the game. */
export class ThirdAdvertHelper {
  /** The latest advertisement of each place, because the shell may still send messages about it after its end. */
  private readonly plays = new Map<number, Play>();
  private lastId = 0;
  private failureCount = 0;
  private stopFailureTimer: Stop = () => {};

  wake(): Stop {
    return EventHelper.listen(this);
  }

  /**
   * Loads and plays the advertisement for a place in the game (`AdSceneType`). `onSuccess` runs if the player has
   * earned the reward. Otherwise, `onFailure` gets an `AdResult`.
   */
  async getActiveByAdvert(scene: number, onSuccess: () => void, onFailure: (result: number) => void): Promise<void> {
    const isAlreadyRunning = this.plays.get(scene)?.isRunning;
    if (isAlreadyRunning) {
      log.debug('ad is play, type = ', scene);
      // Report a result, because the caller would otherwise wait forever.
      return onFailure(AdResult.NONE);
    }

    const row = configHelper.getAdConfig(scene);
    const slotId = String(row?.ad_id || 0);
    const id = `ThirdAdvertHelper_${++this.lastId}`;
    const play: Play = { id, scene, isRunning: true, isRewarded: false, onSuccess, onFailure, stopWaiting: () => {} };

    this.plays.set(scene, play);
    // If the native app doesn't respond in time, the advertisement counts as failed.
    this.waitForShell(play, START_TIMEOUT, ShellCode.FAILED);

    const { code } = await hub.GSdkHelper.advertLoad({ slotId });
    // If loading has taken too long, the failure has already been reported.
    if (!play.isRunning) return;
    if (code !== SUCCESS) return this.handleLoadFailure(play, code);

    // Playing has a time limit of its own.
    this.waitForShell(play, START_TIMEOUT, ShellCode.FAILED);
    await announceSilence();
    hub.GSdkHelper.advertPlay({ slotId, sceneId: String(row?.ad_scene || 0) }, id);
  }

  /** Called with every push message of the native app. Passes those about an advertisement on. */
  @listen_method(EventName.on_platform_msg)
  on_platform_msg({ type, code, info }: ret_msg): void {
    if (type !== AD_MESSAGE) return;

    const play = [...this.plays.values()].find(({ id }) => id === info?.advertcallid);
    if (play) this.handleCode(play, code);
  }

  /** Handles a message from the native app about an advertisement. `code` is a value of `ShellCode`. */
  private handleCode(play: Play, code: string): void {
    const { scene } = play;
    if (code === ShellCode.STARTED) {
      this.waitForShell(play, CLOSE_TIMEOUT, ShellCode.CLOSED);
      hub.AudioHelper.Self?.setBGMVolume(0);
      report('c_ad_start', { scene_type: scene });
    } else if (code === ShellCode.REWARDED) {
      play.isRewarded = true;
      report('c_ad_end', { scene_type: scene, isend: true });
    } else if (code === ShellCode.FAILED) {
      hub.AudioHelper.Self?.setBGMVolume(1);
      hub.UiToast.showToast('当前暂无可用的广告，请稍后再试!!!');
      this.end(play, play.isRewarded ? AdResult.WATCHED : AdResult.NONE);
    } else if (code === ShellCode.CLOSED) {
      hub.AudioHelper.Self?.setBGMVolume(1);
      this.end(play, play.isRewarded ? AdResult.WATCHED : AdResult.CLOSED);
    }
  }

  /** If the shell sends nothing for `timeout` milliseconds, continues as if it had sent `code`. */
  private waitForShell(play: Play, timeout: number, code: string): void {
    if (!play.isRunning) return;
    play.stopWaiting();
    play.stopWaiting = clock.after(timeout, () => this.handleCode(play, code));
  }

  /** Reports the result to the caller. Does nothing if that has already happened. */
  private end(play: Play, result: number): void {
    if (!play.isRunning) return;
    play.isRunning = false;
    play.stopWaiting();
    if (result === AdResult.WATCHED) play.onSuccess();
    else play.onFailure(result);
  }

  /** Handles an advertisement that couldn't be loaded. Players to whom this happens too often get the reward anyway. */
  private handleLoadFailure(play: Play, code: string): void {
    const getsReward = code === ShellCode.FAILED && this.countFailure();
    this.end(play, getsReward ? AdResult.WATCHED : AdResult.NONE);
    if (getsReward) report('c_ad_frocesuccess', { scene_type: play.scene });
  }

  /** Counts an advertisement that couldn't be loaded. Returns true if that has happened too often in a short time. */
  private countFailure(): boolean {
    const [seconds, limit] = D.Client_Config[FAILURE_LIMIT_ROW]?.globalArry ?? [];
    if (!seconds || !limit) return false;

    // The time begins with the first failure.
    if (this.failureCount === 0) {
      this.stopFailureTimer();
      this.stopFailureTimer = clock.after(seconds * 1000, () => {
        this.failureCount = 0;
      });
    }

    this.failureCount++;
    const isLimitReached = this.failureCount >= limit;
    if (isLimitReached) this.failureCount = 0;
    return isLimitReached;
  }
}
