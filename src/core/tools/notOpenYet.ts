import { hub } from '../../hub.ts';

/** What the player hears of a way that leads nowhere yet. */
export function notOpenYet(): void {
  hub.UiToast.showToast('功能暂未开放,尽请期待!');
}
