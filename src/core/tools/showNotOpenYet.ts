import { hub } from '../../hub.ts';

/** Tells the player that a feature isn't available yet. */
export function showNotOpenYet(): void {
  hub.UiToast.showToast('功能暂未开放,尽请期待!');
}
