import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window + 1;

registerForms('hall_acttasks', {
  uiActEveryDayTask: { layer },
  uiActEveryDayTask_UserBack: { layer },
  uiacttask: { layer },
  // On a higher layer than the other windows, because the window with gifts for new players opens this guide in front
  // of itself.
  UiWxGuide: { layer: LAYER.dialog },
});
for (const address of ['hall_acttasks', 'ui_act://prefab/uiacttasknew', 'ui_act://uiActEveryDayTask_UserBack']) {
  bundle(address, () => import('./windows.ts'));
}
