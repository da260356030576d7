import { bundle } from '../../../engine/assets/bundles.ts';
import { registerTable } from '../../../table/table.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [0], load: () => import('./table.ts'), isreplay: false });

registerForms('ui_lesson', {
  // This layer is below the buttons that the guide points at.
  GuideDialog: { layer: LAYER.table + 2, showMask: false },
  uiGuideAni: { layer: LAYER.table + 4, showMask: false },
  // On the default layer for windows, so that the reward of the lesson is shown above it.
  uiguideDiss: {},
});

bundle('ui_lesson', () => import('./windows.ts'));
