/*
 * Maps the name of each card window to an entry built with `openedByButton`.
 */
import { openedByButton } from '../../base/openedByButton.ts';

export const shots = {
  uiActMonthCard: openedByButton(1884, 999),
  uiActDoubleCardPack: openedByButton(2884, 999),
  uiActSuperMonthCard: openedByButton(1941),
  uiActDressExperience: openedByButton(1900, 999),
};
