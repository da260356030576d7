/*
 * Registers the game's table and windows, with imports that run only on demand.
 */
import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';
import { BUY_TILES_GAME_ID } from './actions.ts';

registerTable({ games: [BUY_TILES_GAME_ID], load: () => import('./table.ts'), isreplay: false });

// The layers stack upwards: the list of winning tiles lies above the main window, and the buttons
// for kongs and wins above both.
registerForms('ui_maipaimj', {
  uimaipaimjMain: { layer: LAYER.table + 1, showMask: false },
  uimaipaiTing: { layer: LAYER.table + 2, showMask: false },
  uigameoper_maipaimj: { layer: LAYER.table + 3, showMask: false },
  uimaipaimjDiss: {},
});
registerForms('hall_maipaimj', { uiActMaiPaiMj: {} });

bundle('ui_maipaimj', () => import('./windows.ts'));
bundle('hall_maipaimj', () => import('./uiActMaiPaiMj.ts'));
