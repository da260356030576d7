import { hub } from '../../hub.ts';

/** Tells the player in one line what he should know at this moment of the hand. */
export const showTip = (words: string, seconds?: number): void =>
  hub.uiManager.getUiFrm('uiGametips', (tip) => tip.show(words, seconds));
