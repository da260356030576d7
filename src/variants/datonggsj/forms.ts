/*
 * Registers game 4132's table, forms and bundle, leaving the table and window code to dynamic
 * imports.
 */
import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [4132], load: () => import('./table.ts') });

registerForms('ui_datonggsj', {
  uigameLaizi_datonggsj: { layer: LAYER.table + 2, showMask: false },
  UiGamedatonggsjResult: { layer: LAYER.dialog },
});

// Uses the same name as the form registration above.
bundle('ui_datonggsj', () => import('./windows.ts'));
