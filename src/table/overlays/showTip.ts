import { hub } from '../../hub.ts';
import type { View } from '../protocol/seats.ts';

/** Shows a one-line tip about what is happening in the hand. */
export const showTip = (text: string, seconds?: number, position?: readonly [x: number, y: number]): void =>
  hub.uiManager.getUiFrm('uiGametips', (tip) => tip.show(text, seconds, position));

/** Shows an explanation next to a player. `title` can name the rule that is explained. */
export const showRuleTip = (view: View, text: string, title?: string): void =>
  hub.uiManager.getUiFrm('uigameOperTips', (form) => form.show(view, text, title));
