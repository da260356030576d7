/*
 * Registers the eight comeback forms one layer above `LAYER.window` and defers loading their code
 * through a lazy import of `windows.ts`, under a single bundle address.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window + 1;

registerForms('hall_gifts_comeback', {
  uiActBackGold: { layer },
  uiActKingBack_New: { layer },
  uiActKingComeBack: { layer },
  uiActKingComeBack_simple: { layer },
  uiActKingComeBack_simpleAB: { layer },
  uiActRebornPackage: { layer },
  uiActSkyFallGoodLuck: { layer },
  uiActStagecomebackGift: { layer },
});
bundle('hall_gifts_comeback', () => import('./windows.ts'));
