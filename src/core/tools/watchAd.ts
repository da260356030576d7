import { hub } from '../../hub.ts';
import { AdResult } from '../constants/AdResult.ts';
import { whenSignedIn } from './whenSignedIn.ts';

/** Default message for players who close an advertisement too early. */
export const REWARD_MISSED = '您已跳过广告，无法获得奖励';

interface AdOptions {
  /** Text for players who close the advertisement too early. */
  skipped?: string;
  /** The window that offers the advertisement. If it no longer exists, neither `onWatched` nor a message follows. */
  owner?: { isValid: boolean };
  /**
   * Called with a value of `AdResult` if the player has earned nothing, or if the window in `owner` no longer exists.
   */
  onMissed?(result: number): void;
}

/**
 * Shows an advertisement that earns the player something. `scene` is a value of `AdSceneType`. Players who don't watch
 * the advertisement to its end are told why they get nothing.
 */
export function watchAd(
  scene: number,
  onWatched: () => void,
  { skipped = REWARD_MISSED, owner, onMissed }: AdOptions = {},
): void {
  const hideWaiting = hub.UiWaiting.showWaiting('加载中');
  const handleResult = (result: number) => {
    const isOwnerGone = owner?.isValid === false;
    if (isOwnerGone) {
      onMissed?.(result);
      return;
    }

    if (result === AdResult.WATCHED) {
      onWatched();
      return;
    }

    const isClosedEarly = result === AdResult.CLOSED;
    hub.UiToast.showToast(isClosedEarly ? skipped : '当前暂无可用的广告，请稍后再试');
    onMissed?.(result);
  };

  hub.adHelper.playAd(scene, (result) => {
    hideWaiting();
    // A reward can only be requested while the player is signed in.
    if (result === AdResult.WATCHED) whenSignedIn(() => handleResult(result));
    else handleResult(result);
  });
}
