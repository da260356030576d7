/*
 * Maps each window's name to an `openedByButton` call with its pair of numbers.
 */
import { openedByButton } from '../../base/openedByButton.ts';

export const shots = {
  uiActPayBackDouble: openedByButton(1856, 999),
  payBackByAdvert: openedByButton(2856, 999),
  uiActPayBackDouble_New: openedByButton(1940, 999),
};
