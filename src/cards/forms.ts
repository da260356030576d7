/*
 * Registers two tables, their windows and a bundle as a side effect of being imported. The loaders
 * wrap dynamic imports, so the table and window modules aren't fetched through here until called.
 */
import { bundle } from '../engine/assets/bundles.ts';
import { registerTable } from '../table/table.ts';
import { LAYER, registerForms } from '../ui/forms/UI_CONFIG.ts';

registerTable({ games: [1001], load: () => import('./doudizhu/table.ts'), isfangyan: true, isreplay: false });
registerTable({ games: [4124], load: () => import('./guandan/table.ts'), isfangyan: true, isreplay: false });

registerForms('ui_poker', {
  UiPokerDiss: { isResult: true },
  UiPokerDissInfo: { layer: LAYER.dialog },
  UiPokerSetting: {},
});

bundle('ui_poker', () => import('./windows/windows.ts'));
