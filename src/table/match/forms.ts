/*
 * Registers the options of the windows under 'table_match' and hands the bundle a dynamic import,
 * so registering them doesn't itself load the code in windows.ts.
 */
import { bundle } from '../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerForms('table_match', {
  MatchGameInfoDialog: { layer: LAYER.table + 1, showMask: false },
  MatchGameRoundInfoDialog: { showMask: false },
  MatchGameWaitingDialog: { showMask: false },
  MatchStartAndEndDialog: {},
  MatchStartWindow: { showMask: false },
  MatchInfoDialog: {},
  MatchMyRewardWindow: {},
  MatchMyRewardWindow_new: {},
});

bundle('table_match', () => import('./windows.ts'));
