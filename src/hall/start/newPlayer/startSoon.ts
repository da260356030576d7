import type { Component } from '../../../engine/Component.ts';
import { countDown } from '../../../engine/countDown.ts';
import { hub } from '../../../hub.ts';

/** What a new player gets to see first. */
const BEFORE = ['UiNewGift', 'uiNewPlayerActivity', 'UiPropRewards'];

const isHeld = () => hub.storyGuideHelper.isGuideIng || BEFORE.some((name) => hub.uiManager.getUIVisible(name));

/** Leads a new player to a table by itself, but never out of his gifts or his story: the seconds wait for them. */
export function startSoon(owner: Component, seconds: number, tell: (left: number) => void, start: () => void): void {
  countDown(owner, seconds, tell, start, isHeld);
}
