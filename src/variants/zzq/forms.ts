/*
 * Importing this module registers the table for game 4119 and the variant's forms; the table and
 * window modules are imported dynamically, inside callbacks.
 */
import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [4119], load: () => import('./table.ts'), isreplay: false });

registerForms('ui_zzq', {
  uigameMatch_zzq: { showMask: false },
  uigameStartAction_zzq: { layer: LAYER.table, showMask: false },
  zzqGameDiss: { isResult: true },
  zzqGameResult: { showMask: false, isResult: true },
  zzqGameTuiJian: { showMask: false },
  zzqToast: { layer: LAYER.notice, showMask: false },
});
bundle('ui_zzq', () => import('./windows/windows.ts'));
