/*
 * Registers the table of game 4148 and its forms as soon as this module is imported. Table and
 * windows are passed as dynamic imports inside functions, so this import alone doesn't load them.
 */
import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [4148], load: () => import('./table.ts'), isfangyan: true, isreplay: false });

/**
 * `above` counts layers from the table's own, so over(0) shares that layer.
 */
const over = (above: number) => ({ layer: LAYER.table + above, showMask: false });

registerForms('ui_bgbjg', {
  uiGameBgbjgUser: over(0),
  uiGamebgbjgMain: over(1),
  uigamebgbjgBtns: over(1),
  uiGametingbgbjg: over(2),
  uiGamehzxlrainWindy: over(2),
  uiGamebgbjgOper: over(3),
  UiGamebgbjghuansz: over(3),
  UiGamebgbjgdingq: over(3),
  uiGamebgbjguserflg: over(3),
  uigamebgbjggoldscore: over(4),
  uigamebgbjgJssk: over(4),
  uigamebgbjgLiuShui: { layer: LAYER.dialog },
  UiGamebgbjgResult: { layer: LAYER.dialog },
  UiGamehzxlResult: { layer: LAYER.dialog },
  uiGamebgbjgdiss: { isResult: true },
});

bundle('ui_bgbjg', () => import('./windows.ts'));
