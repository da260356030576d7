import { showForm } from '../../ui/forms/showForm.ts';
import type { View } from '../protocol/seats.ts';

/** Shows a one-line tip about what is happening in the hand. */
export const showTip = (text: string, seconds?: number, position?: readonly [x: number, y: number]): void =>
  showForm('uiGametips', text, seconds, position);

/** Shows an explanation next to a player. `title` can name the rule that is explained. */
export const showRuleTip = (view: View, text: string, title?: string): void =>
  showForm('uigameOperTips', view, text, title);
