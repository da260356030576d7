/*
 * Opens both wheel windows through their activities' buttons, by activity id.
 */
import { openedByButton } from '../../base/openedByButton.ts';

export const shots = {
  uiActC10Wheel: openedByButton(2126),
  UiActLotteryWheel: openedByButton(2072, 30),
};
