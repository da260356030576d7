/*
 * Registers the windows of the `hall_summon` bundle, with the purchase, confirmation and
 * big-reward ones on the popup layer, and defers loading their code to a dynamic import.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_summon', {
  uidresssummon: {},
  uipanicsummon: {},
  uisummonexchange: {},
  uisummonpreview: {},
  uipanicexchange: {},
  uipanicpreview: {},
  uibuysummon: { layer: LAYER.popup },
  uipanicbuy: { layer: LAYER.popup },
  uiPanicExchangeConfirm: { layer: LAYER.popup },
  uisummonbigreward: { layer: LAYER.popup },
  uiPanicBigReward: { layer: LAYER.popup },
});

bundle('hall_summon', () => import('./windows.ts'));
