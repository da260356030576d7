import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [4040], load: () => import('./table.ts') });

const panel = { layer: LAYER.table + 3, showMask: false };
const dialog = { layer: LAYER.dialog };

registerForms('ui_errenmj', {
  UiGameErrenmjOper: panel,
  UiGameErrenmjResult: dialog,
});

bundle('ui_errenmj', () => import('./windows.ts'));
