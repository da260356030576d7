/*
 * Maps each of the eight forms registered for the comeback gifts to its own `openedByButton`
 * setup; the second argument is 999 throughout.
 */
import { openedByButton } from '../../base/openedByButton.ts';

export const shots = {
  uiActKingComeBack: openedByButton(1000, 999),
  uiActKingComeBack_simple: openedByButton(879, 999),
  uiActKingComeBack_simpleAB: openedByButton(948, 999),
  uiActKingBack_New: openedByButton(1943, 999),
  uiActRebornPackage: openedByButton(906, 999),
  uiActStagecomebackGift: openedByButton(947, 999),
  uiActBackGold: openedByButton(1897, 999),
  uiActSkyFallGoodLuck: openedByButton(1882, 999),
};
