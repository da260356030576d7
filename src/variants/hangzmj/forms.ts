/*
 * Registers game 4135 and its windows, and leaves the table and window code to dynamic imports
 * that run when it's needed.
 */
import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [4135], load: () => import('./table.ts') });

registerForms('ui_hangzmj', {
  uigameLaizi_hangzmj: { layer: LAYER.table + 2, showMask: false },
  UiGamehangzmjResult: { layer: LAYER.dialog },
});

bundle('ui_hangzmj', () => import('./windows.ts'));
