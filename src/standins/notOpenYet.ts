import { hub } from '../hub.ts';

/** What the player gets for a tap on something that isn't there. */
export function notOpenYet(): void {
  hub.UiToast.showToast('功能暂未开放,尽请期待!');
}
