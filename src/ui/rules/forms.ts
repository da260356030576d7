import { bundle } from '../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../forms/UI_CONFIG.ts';

registerForms('ui_rules', {
  UiActRule: { layer: LAYER.dialog },
  UiActRule_CJ: { layer: LAYER.dialog },
});

// The last two addresses are pages that are shown inside the activity center.
for (const address of ['ui_rules', 'ui_act://prefab/uiactnotice', 'ui_act://prefab/uiactpicture'])
  bundle(address, () => import('./windows.ts'));
