/*
 * Registers the chess table for game 4003 and its windows. Table code and window code are passed
 * as import functions, and the layers count from the shared `table` layer, with effects and tips
 * on top.
 */
import { bundle } from '../engine/assets/bundles.ts';
import { registerTable } from '../table/table.ts';
import { LAYER, registerForms } from '../ui/forms/UI_CONFIG.ts';

registerTable({ games: [4003], load: () => import('./table.ts'), isreplay: false });

const { table } = LAYER;

registerForms('ui_chinaxq', {
  chinaxqMain: { layer: table - 1, showMask: false },
  chinaxqPlayerOpt: { layer: table, showMask: false },
  chinaxqInfoBtn: { layer: table, showMask: false },
  chinaxqEffect: { layer: table + 2, showMask: false },
  chinaxqTips: { layer: table + 4, showMask: false },
  chinaxqSetting: {},
});

bundle('ui_chinaxq', () => import('./windows.ts'));
