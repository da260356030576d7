/*
 * Registers two red-dragon tables by game number, and the layers of their windows. Table and
 * window modules are imported lazily.
 */
import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [4127], load: () => import('./table.ts') });
registerTable({ games: [4142], load: () => import('./flowers.ts') });

/**
 * A greater distance lies higher: the birds, at 4, cover the list of waits, at 2.
 */
const aboveTable = (distance: number) => ({ layer: LAYER.table + distance, showMask: false });

for (const key of ['hzmj', 'fkhzmj']) {
  registerForms('ui_hzmj', {
    [`uiGame${key}ting`]: aboveTable(2),
    [`uigame${key}maima`]: aboveTable(4),
    [`uigame${key}yiniaoquanzhong`]: aboveTable(4),
    [`uiGame${key}Result`]: { layer: LAYER.dialog },
    [`uihall${key}tip`]: { layer: LAYER.question },
  });
}

bundle('ui_hzmj', () => import('./windows.ts'));
