import { hub } from '../../hub.ts';
import { AdResult } from '../constants/AdResult.ts';

/** What most windows say. */
export const REWARD_MISSED = '您已跳过广告，无法获得奖励';

interface AdOptions {
  /** What the player is told when he closes it too early. */
  skipped?: string;
  /** The window that offers it: once that is gone nothing follows. */
  owner?: { isValid: boolean };
  /** Nothing was earned; the result tells whether there was an advertisement at all. */
  onMissed?(result: number): void;
}

/** Shows an advertisement (`AdSceneType`) that earns something; who doesn't watch it to its end is told why not. */
export function watchAd(
  scene: number,
  onWatched: () => void,
  { skipped = REWARD_MISSED, owner, onMissed }: AdOptions = {},
): void {
  const uncover = hub.UiWaiting.showWaiting('加载中');
  hub.adHelper.playAd(scene, (result) => {
    uncover();
    const isThere = owner?.isValid !== false;
    if (isThere && result === AdResult.WATCHED) return onWatched();
    if (isThere) hub.UiToast.showToast(result === AdResult.CLOSED ? skipped : '当前暂无可用的广告，请稍后再试');
    onMissed?.(result);
  });
}
