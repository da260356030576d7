/*
 * Maps three gift windows to openers made by `openedByButton`.
 */
import { openedByButton } from '../../base/openedByButton.ts';

export const shots = {
  uiActLevelGift: openedByButton(1857, 999),
  uiActQuickToRoom: openedByButton(1855, 999),
  uiActSuperGift: openedByButton(1904, 999),
};
