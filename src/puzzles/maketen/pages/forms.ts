/*
 * Registers the windows of the make-ten game under `ui_c10pages`, with layers set relative to
 * `window` where pages must stack, and gives that bundle a dynamic import.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

const { window, popup } = LAYER;

registerForms('ui_c10pages', {
  c10ttlGuide: { layer: window - 1 },
  c10ttlShop: {},
  c10ttlDress: {},
  c10ttlEndlessMatchRule: { layer: window + 1 },
  c10ttlTaskCenter: {},
  c10ttlAchieve: {},
  c10ttlDanRank: {},
  c10ttlDanRewards: { layer: window + 1 },
  c10ttlDanChange: { layer: window + 1 },
  c10ttlNewSeason: { layer: popup },
});

bundle('ui_c10pages', () => import('./windows.ts'));
