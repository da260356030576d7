import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [4133], load: () => import('./table.ts'), isreplay: false });

const above = (more: number) => ({ layer: LAYER.table + more, showMask: false });

registerForms('ui_gyzj', {
  UiGameMainGyzj: above(1),
  uiGametinggyzj: above(2),
  uigamegyzjoper: above(3),
  uigyzjjiapiao: above(3),
  uigameOperTips_gyzj: above(4),
  uigamescoregymj: above(4),
  uigameFanjitip_gyzj: above(4),
  uigamefanji: above(4),
  uigamejieff: above(4),
  uigameresultgyzj: { layer: LAYER.dialog },
});

bundle('ui_gyzj', () => import('./windows.ts'));
