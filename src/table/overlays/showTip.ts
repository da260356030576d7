import { hub } from '../../hub.ts';
import type { View } from '../protocol/seats.ts';

/** Tells the player in one line what he should know at this moment of the hand. */
export const showTip = (words: string, seconds?: number, at?: readonly [x: number, y: number]): void =>
  hub.uiManager.getUiFrm('uiGametips', (tip) => tip.show(words, seconds, at));

/** Explains over a player what happens there, with the name of the rule that it comes from. */
export const explain = (view: View, words: string, title?: string): void =>
  hub.uiManager.getUiFrm('uigameOperTips', (form) => form.show(view, words, title));
