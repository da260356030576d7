import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [4064, 4121, 4122], load: () => import('./table.ts'), isfangyan: true });

registerForms('ui_hzxl', {
  uigamehzxlHuType: { layer: LAYER.table + 4, showMask: false },
  uigamehzxlBtns: { layer: LAYER.table + 1, showMask: false },
  uigamehzxlLiuShui: { layer: LAYER.dialog },
});

bundle('ui_hzxl', () => import('./windows.ts'));
