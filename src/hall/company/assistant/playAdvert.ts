import { AdResult } from '../../../core/constants/AdResult.ts';
import { watchAd } from '../../../core/tools/watchAd.ts';

/** Plays an advertisement for a scene (`AdSceneType`) and returns the outcome, one of `AdResult`. */
export const playAdvert = (scene: number): Promise<number> =>
  new Promise((resolve) => {
    watchAd(scene, () => resolve(AdResult.WATCHED), { skipped: '您已跳过广告，无法获得', onMissed: resolve });
  });
