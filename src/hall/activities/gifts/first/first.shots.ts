/*
 * Says for three gift windows how `openedByButton` opens them.
 */
import { openedByButton } from '../../base/openedByButton.ts';

export const shots = {
  uiActFirstPayNew: openedByButton(1830, 999),
  uiActFirstPay: openedByButton(2830, 999),
  uiActFirstPayGift: openedByButton(1003),
};
