import { byButton } from '../../base/byButton.ts';

export const shots = {
  uiActKingComeBack: byButton(1000, 999),
  uiActKingComeBack_simple: byButton(879, 999),
  uiActKingComeBack_simpleAB: byButton(948, 999),
  uiActKingBack_New: byButton(1943, 999),
  uiActRebornPackage: byButton(906, 999),
  uiActStagecomebackGift: byButton(947, 999),
  uiActBackGold: byButton(1897, 999),
  uiActSkyFallGoodLuck: byButton(1882, 999),
};
