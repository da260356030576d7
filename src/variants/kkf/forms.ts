import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [4118], load: () => import('./table.ts'), isfangyan: true, isSettlement_Ani: true });
registerTable({ games: [4120], load: () => import('./fkkkf.ts'), isfangyan: true, isSettlement_Ani: true });

registerForms('ui_kkf', {
  uigameLaizi_kkf: { layer: LAYER.table + 2, showMask: false },
  uigameSelectBupai_kkf: { layer: LAYER.table + 2, showMask: false },
  uigameoper_kkf: { layer: LAYER.table + 3, showMask: false },
  uiGameResult_kkf: { layer: LAYER.dialog },
});

bundle('ui_kkf', () => import('./windows.ts'));
