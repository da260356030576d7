import { AdResult } from '../../core/constants/AdResult.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { report } from '../../core/events/report.ts';
import { log } from '../../engine/log.ts';
import { platform, type VideoAd } from './platform.ts';

/** The platform's advertisements that earn something when they are watched to the end. */
export class RewardedVideo {
  /** Of the running video. */
  private done: ((result: number) => void) | null = null;
  /** The platform may hand out the same object again. */
  private readonly heard = new WeakSet<VideoAd>();

  async play(scene: number, unit: string, done: (result: number) => void): Promise<void> {
    const ad = platform()?.createRewardedVideoAd({ adUnitId: unit });
    if (!ad) return;
    // Whoever waits for an earlier one hears nothing more of it.
    this.end(AdResult.NONE);
    const own = (result: number) => {
      report('c_ad_end', { scene_type: scene, isend: result });
      done(result);
    };
    this.done = own;
    if (!this.heard.has(ad)) ad.onClose((result) => this.close(!!result?.isEnded));
    this.heard.add(ad);
    try {
      await ad.show().catch(() => ad.load().then(() => ad.show()));
      report('c_ad_start', { scene_type: scene });
    } catch (error) {
      log.info('rewarded video', error);
      if (this.done === own) this.end(AdResult.NONE);
    }
  }

  private close(isEnded: boolean): void {
    eventMananger.sendEvent(EventName.on_update_bgmusic);
    this.end(isEnded ? AdResult.WATCHED : AdResult.CLOSED);
  }

  private end(result: number): void {
    const { done } = this;
    this.done = null;
    done?.(result);
  }
}
