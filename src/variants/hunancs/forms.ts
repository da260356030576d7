/*
 * Makes the variant's table, windows and asset bundle known as soon as it is imported. The table
 * and the windows themselves are loaded through dynamic imports, when they are needed.
 */
import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [4136, 4149], load: () => import('./table.ts'), isreplay: false });

/**
 * A greater distance gives a higher layer: score windows at 4 rank above the questions at 3.
 */
const aboveTable = (distance: number) => ({ layer: LAYER.table + distance, showMask: false });

registerForms('ui_hunancs', {
  uiGamehunancsUser: aboveTable(0),
  uihunancsGameMain: aboveTable(1),
  uiGametinghunancs: aboveTable(2),
  uihunancsgk: aboveTable(2),
  uihunancshdly: aboveTable(2),
  uihunancsgameoper: aboveTable(3),
  uihunancsjiapiao: aboveTable(3),
  uihunancshaidi: aboveTable(3),
  uihunanfirsthu: aboveTable(3),
  uihunancsgoldscore: aboveTable(4),
  uihunancsscore: aboveTable(4),
  uihunancszhuoniao: aboveTable(4),
  uihunancsfirstzhuoniao: aboveTable(4),
  uihunancsGameResult: { layer: LAYER.dialog },
});

bundle('ui_hunancs', () => import('./windows.ts'));
