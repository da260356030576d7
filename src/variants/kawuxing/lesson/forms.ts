import { bundle } from '../../../engine/assets/bundles.ts';
import { registerTable } from '../../../table/table.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [0], load: () => import('./table.ts'), isreplay: false });

registerForms('ui_lesson', {
  // Below the buttons that it points at.
  GuideDialog: { layer: LAYER.table + 2, showMask: false },
  uiGuideAni: { layer: LAYER.table + 4, showMask: false },
  // The reward of the lesson comes over it.
  uiguideDiss: {},
});

bundle('ui_lesson', () => import('./windows.ts'));
