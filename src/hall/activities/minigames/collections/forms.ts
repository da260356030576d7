import { bundle } from '../../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_collections', {
  uiActCollection_JieRi: { layer: LAYER.window + 1 },
  uiActCollectionTips: { layer: LAYER.notice },
  // Stays on the default layer, so that the activities it leads to open above it.
  uiActHolidayCollection: {},
});
for (const address of ['hall_collections', 'ui_act://uiActCollection']) bundle(address, () => import('./windows.ts'));
