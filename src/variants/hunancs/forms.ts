import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [4136, 4149], load: () => import('./table.ts'), isreplay: false });

const above = (more: number) => ({ layer: LAYER.table + more, showMask: false });

registerForms('ui_hunancs', {
  uiGamehunancsUser: above(0),
  uihunancsGameMain: above(1),
  uiGametinghunancs: above(2),
  uihunancsgk: above(2),
  uihunancshdly: above(2),
  uihunancsgameoper: above(3),
  uihunancsjiapiao: above(3),
  uihunancshaidi: above(3),
  uihunanfirsthu: above(3),
  uihunancsgoldscore: above(4),
  uihunancsscore: above(4),
  uihunancszhuoniao: above(4),
  uihunancsfirstzhuoniao: above(4),
  uihunancsGameResult: { layer: LAYER.dialog },
});

bundle('ui_hunancs', () => import('./windows.ts'));
