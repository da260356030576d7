/*
 * Registers the tables of games 4128 and 4134 and their windows, whose code is imported only on
 * demand.
 */
import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [4128], wildMark: 'hun', load: () => import('./table.ts') });
registerTable({ games: [4134], wildMark: 'hun', load: () => import('./fkkdd.ts') });

/**
 * `distance` is added to the table's layer, so the `Oper` windows (3) rank above the others here
 * (2).
 */
const aboveTable = (distance: number) => ({ layer: LAYER.table + distance, showMask: false });

registerForms('ui_shanxi', {
  uiGameShanxkddOper: aboveTable(3),
  uiGamefkkddOper: aboveTable(3),
  uiGameting_shanxkdd: aboveTable(2),
  uiGameting_fkkdd: aboveTable(2),
  uigameLaizi_fkkdd: aboveTable(2),
  uiGameshanxkddResult: { layer: LAYER.dialog },
  uiGamefkkddResult: { layer: LAYER.dialog },
});

bundle('ui_shanxi', () => import('./windows.ts'));
