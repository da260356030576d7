/*
 * Registers display options for the tournament windows, and names the module with their code as a
 * dynamic import for the bundle.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_match', {
  MatchMainWindow: { showMask: false, covers: true },
  MatchRewardAndDetailWindow: {},
  MatchRecordWindow: {},
  MatchAnchorCompetitionDialog: {},
  MatchNoticeWindow: { layer: LAYER.notice, showMask: false },
  uimatchtelinfo: { layer: LAYER.popup },
});

bundle('hall_match', () => import('./windows.ts'));
