import type { Component } from '../../engine/Component.ts';
import { countDown } from '../../engine/countDown.ts';
import { hub } from '../../hub.ts';

/** While one of these windows is open, the windows that welcome a new player wait. */
const BLOCKING_FORMS = ['UiNewGift', 'uiNewPlayerActivity', 'UiPropRewards'] as const;

/** Whether the countdown of a window that welcomes a new player has to wait for gifts or the story. */
export const isWelcomePaused = (): boolean =>
  hub.storyGuideHelper.isGuideIng || BLOCKING_FORMS.some((name) => hub.uiManager.getUIVisible(name));

/** Takes a new player to a table after a countdown. The countdown pauses while gifts or the story are shown. */
export function startSoon(
  owner: Component,
  seconds: number,
  showSeconds: (secondsLeft: number) => void,
  start: () => void,
): void {
  countDown(owner, seconds, showSeconds, start, isWelcomePaused);
}
