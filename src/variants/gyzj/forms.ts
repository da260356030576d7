/*
 * Registers the table of game 4133 and its windows as soon as it is imported, while dynamic
 * imports keep the code of both out of the initial load.
 */
import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [4133], load: () => import('./table.ts') });

/**
 * The distance sets the order among these windows, for example 4 for the chicken count and 3 for
 * the panel of operations.
 */
const aboveTable = (distance: number) => ({ layer: LAYER.table + distance, showMask: false });

registerForms('ui_gyzj', {
  UiGameMainGyzj: aboveTable(1),
  uiGametinggyzj: aboveTable(2),
  uigamegyzjoper: aboveTable(3),
  uigyzjjiapiao: aboveTable(3),
  uigameOperTips_gyzj: aboveTable(4),
  uigamescoregymj: aboveTable(4),
  uigameFanjitip_gyzj: aboveTable(4),
  uigamefanji: aboveTable(4),
  uigamejieff: aboveTable(4),
  uigameresultgyzj: { layer: LAYER.dialog },
});

bundle('ui_gyzj', () => import('./windows.ts'));
