import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [4128], load: () => import('./table.ts') });
registerTable({ games: [4134], load: () => import('./fkkdd.ts') });

const [choice, list] = [3, 2].map((above) => ({ layer: LAYER.table + above, showMask: false }));

registerForms('ui_shanxi', {
  uiGameShanxkddOper: choice!,
  uiGamefkkddOper: choice!,
  uiGameting_shanxkdd: list!,
  uiGameting_fkkdd: list!,
  uigameLaizi_fkkdd: list!,
  uiGameshanxkddResult: { layer: LAYER.dialog },
  uiGamefkkddResult: { layer: LAYER.dialog },
});

bundle('ui_shanxi', () => import('./windows.ts'));
