/*
 * Registers game 4137 and the layers of its four forms right away, while the table and the window
 * classes are loaded by dynamic imports only when they are requested.
 */
import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [4137], wildMark: 'ci', load: () => import('./table.ts') });

registerForms('ui_lymj', {
  uigameLaizi_lymj: { layer: LAYER.table + 2, showMask: false },
  uiGamelymjOper: { layer: LAYER.table + 3, showMask: false },
  uigamelymjfly: { layer: LAYER.table + 4, showMask: false },
  UiGamelymjResult: { layer: LAYER.dialog },
});

bundle('ui_lymj', () => import('./windows.ts'));
