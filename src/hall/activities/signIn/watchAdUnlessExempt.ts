import { successOrNull } from '../../../core/tools/replies.ts';
import { watchAd } from '../../../core/tools/watchAd.ts';
import { withWaitingOverlay } from '../../../core/tools/withWaitingOverlay.ts';
import { hub } from '../../../hub.ts';

/**
 * Shows an advertisement. Players who are streaming live, or who may skip some advertisements today, don't have to
 * watch it.
 */
export async function watchAdUnlessExempt(
  owner: { isValid: boolean },
  scene: number,
  onEarned: () => void,
): Promise<void> {
  if (hub.liveHelper.isLiveing) {
    hub.UiToast.showToast('直播期间已为您跳过广告');
    onEarned();
    return;
  }

  const reply = successOrNull(await withWaitingOverlay(hub.userService.getUserAdvertising()));
  if (!owner.isValid) return;

  const maySkip = reply !== null && reply.to_do > 0;
  if (maySkip) onEarned();
  else watchAd(scene, onEarned, { owner });
}
