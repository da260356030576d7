/*
 * Lists two windows, each with the opener that `openedByButton` makes for it.
 */
import { openedByButton } from '../../base/openedByButton.ts';

export const shots = {
  uiActC10NewGift: openedByButton(1925, 999),
  uiActC10WeekCard: openedByButton(1921, 999),
};
