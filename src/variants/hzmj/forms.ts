import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [4127], load: () => import('./table.ts') });
registerTable({ games: [4142], load: () => import('./flowers.ts') });

registerForms('ui_hzmj', {
  uigamehzmjmaima: { layer: LAYER.table + 4, showMask: false },
  uigamehzmjyiniaoquanzhong: { layer: LAYER.table + 4 },
  uiGamehzmjResult: { layer: LAYER.dialog },
});

bundle('ui_hzmj', () => import('./windows.ts'));
