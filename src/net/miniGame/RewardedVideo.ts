import { AdResult } from '../../core/constants/AdResult.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { report } from '../../core/events/report.ts';
import { log } from '../../engine/log.ts';
import { platform } from './platform.ts';

declare module '../../core/events/Events.ts' {
  interface Events {
    on_update_bgmusic: [];
  }
}

/** The platform's video advertisements, which earn a reward when they are watched to the end. */
export class RewardedVideo {
  /** Receives the result of the current video. Null if none is playing. */
  private onResult: ((result: number) => void) | null = null;
  /** Video objects that already have a listener, because the platform may return the same object again. */
  private readonly observedAds = new WeakSet<WechatMinigame.RewardedVideoAd>();

  /**
   * Plays the video of an advertisement unit. `scene` says for which reward (`AdSceneType`), and `onResult` receives an
   * `AdResult`.
   */
  async play(scene: number, unit: string, onResult: (result: number) => void): Promise<void> {
    const ad = platform()?.createRewardedVideoAd({ adUnitId: unit });
    if (!ad) return;

    // End an earlier request without a reward, because the platform reports nothing more about it.
    this.end(AdResult.NONE);
    const handleResult = (result: number) => {
      report('c_ad_end', { scene_type: scene, isend: result });
      onResult(result);
    };

    this.onResult = handleResult;
    if (!this.observedAds.has(ad)) {
      ad.onClose((result) => this.close(!!result?.isEnded));
      this.observedAds.add(ad);
    }

    try {
      await showOrLoadFirst(ad);
      report('c_ad_start', { scene_type: scene });
    } catch (error) {
      log.info('rewarded video', error);
      // A later video may be playing by now.
      const isCurrent = this.onResult === handleResult;
      if (isCurrent) this.end(AdResult.NONE);
    }
  }

  /** Called when a video closes. `isEnded` is true if the player has watched it to the end. */
  private close(isEnded: boolean): void {
    eventMananger.sendEvent(EventName.on_update_bgmusic);
    this.end(isEnded ? AdResult.WATCHED : AdResult.CLOSED);
  }

  /** Reports the result of the current video. Does nothing if it has already been reported. */
  private end(result: number): void {
    const { onResult } = this;
    this.onResult = null;
    onResult?.(result);
  }
}

/** Shows the video. If none is ready, loads one first. */
async function showOrLoadFirst(ad: WechatMinigame.RewardedVideoAd): Promise<void> {
  try {
    await ad.show();
  } catch {
    await ad.load();
    await ad.show();
  }
}
