/*
 * Registers two tables under their game ids, and the windows of both; tables and windows are
 * loaded by dynamic imports.
 */
import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

const common = { isfangyan: true, isDragonSkin: true, isSettlement_Ani: true };
registerTable({ ...common, games: [4118], load: () => import('./table.ts') });
registerTable({ ...common, games: [4120], load: () => import('./fkkkf.ts') });

const beside = { layer: LAYER.table + 2, showMask: false };
const choice = { layer: LAYER.table + 3, showMask: false };

// The key at the end keeps the windows of the tables apart, as in `uigameSelectBupai_fkkkf`.
for (const key of ['kkf', 'fkkkf']) {
  registerForms('ui_kkf', {
    [`uigameLaizi_${key}`]: beside,
    [`uigameSelectBupai_${key}`]: beside,
    [`uigameoper_${key}`]: choice,
    [`uiGameResult_${key}`]: { layer: LAYER.dialog },
  });
}

bundle('ui_kkf', () => import('./windows.ts'));
