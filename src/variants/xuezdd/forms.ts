import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [4041], load: () => import('./table.ts'), isfangyan: true });

const overTable = { layer: LAYER.table + 3, showMask: false };

registerForms('ui_blood', {
  UiGamexuezhuansz: overTable,
  UiGamexuezdingq: overTable,
  uiGamexuezuserflg: overTable,
  UiGamexzResult: { layer: LAYER.dialog },
});

bundle('ui_blood', () => import('./windows.ts'));
