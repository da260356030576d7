/*
 * Registers the windows of the elimination game with their layers, and the bundle that holds their
 * code.
 */
import { bundle } from '../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';
import './scene.ts';

const { table, window } = LAYER;

registerForms('ui_mjxxl', {
  mjxxlPaiRoot: { layer: table, showMask: false },
  mjxxlPropRoot: { layer: table + 1, showMask: false },
  mjxxlTop: { layer: table + 1, showMask: false },
  mjxxlTip: { layer: table + 2, showMask: false },

  mjxxlStart: { layer: window - 2 },
  mjxxlNewGuide: { layer: window - 1 },
  mjxxlGoldDiss: {},
  mjxxlTowerDiss: {},
  mjxxlSelectChallenge: {},
  mjxxlRank: { layer: window + 1 },
  mjxxlSetting: { layer: window + 1 },
  mjxxlImgRule: { layer: window + 1 },
  mjxxlBuyStrength: { layer: window + 2 },
  mjxxlDanRewards: { layer: window + 2 },
});

// The import sits in a callback, so this line alone doesn't load the windows.
bundle('ui_mjxxl', () => import('./windows.ts'));
