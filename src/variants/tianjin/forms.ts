/*
 * Registers the Tianjin games with the modules that define their tables, and the layers of their
 * extra windows. Tables and windows are passed as import functions, so that their code is only
 * loaded when one of these functions is called.
 */
import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

const tables = [
  { games: [4010], load: () => import('./table.ts') },
  { games: [1079, 4023], load: () => import('./gdf.ts') },
  { games: [1080, 4024], load: () => import('./tg.ts') },
  { games: [4035], load: () => import('./tdh.ts') },
  { games: [4098], load: () => import('./tjfk.ts') },
];
for (const table of tables) registerTable({ ...table, isfangyan: true, wildMark: 'hun' });

/**
 * A greater distance lies further up: the score windows at 4 are above the panels at 3.
 */
const aboveTable = (distance: number) => ({ layer: LAYER.table + distance, showMask: false });

registerForms('ui_tianjin', {
  uiGameTianjtgOper: aboveTable(3),
  UiGameOperTjfk: aboveTable(3),
  UiGameTianjtdhjiapiao: aboveTable(3),
  uigametgscore: aboveTable(4),
  uigamescoretdh: aboveTable(4),
  UiGametgResult: { layer: LAYER.dialog },
});

bundle('ui_tianjin', () => import('./windows.ts'));
