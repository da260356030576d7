import { byButton } from '../../base/byButton.ts';

export const shots = {
  uiActKingComeBack: byButton(2879, 999),
  uiActKingComeBack_simple: byButton(3879, 999),
  uiActKingComeBack_simpleAB: byButton(1948, 999),
  uiActKingBack_New: byButton(1943, 999),
  uiActRebornPackage: byButton(906, 999),
  uiActStagecomebackGift: byButton(947, 999),
  uiActBackGold: byButton(1897, 999),
  uiActSkyFallGoodLuck: byButton(1882, 999),
};
