import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window + 1;

registerForms('hall_acttasks', {
  uiActEveryDayTask: { layer },
  uiActEveryDayTask_UserBack: { layer },
  uiacttask: { layer },
  // On a higher layer, because the gifts for new players open it, too.
  UiWxGuide: { layer: LAYER.dialog },
});
for (const address of ['hall_acttasks', 'ui_act://prefab/uiacttasknew', 'ui_act://uiActEveryDayTask_UserBack']) {
  bundle(address, () => import('./windows.ts'));
}
