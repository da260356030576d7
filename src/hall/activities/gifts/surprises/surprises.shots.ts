/*
 * Brings up each of the two surprise windows by its button.
 */
import { openedByButton } from '../../base/openedByButton.ts';

export const shots = {
  uiActThreeDaysGift: openedByButton(1915, 999),
  uiActSurpriseGift: openedByButton(1883, 999),
};
