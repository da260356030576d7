/*
 * Registers the layers of the dice windows and the import that loads their code. Shop and gift
 * windows go one layer above the board that opens them.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window + 1;

registerForms('hall_dice', {
  uiActMonopoly: { layer },
  uiActMonopolyGift: { layer: layer + 1 },
  uiActMonopolyShop: { layer: layer + 1 },
  uiActDragonBoat: { layer },
});
bundle('hall_dice', () => import('./windows.ts'));
