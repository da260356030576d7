import { bundle } from '../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';
import { BOARD_WINDOWS } from './boardWindows.ts';
import './scene.ts';

const { window, dialog } = LAYER;

registerForms('ui_c10ttl', {
  ...BOARD_WINDOWS,
  c10ttlStart: { layer: window - 2 },
  c10ttlClimbingTowerMain: { layer: window - 1 },
  c10ttlMatching: { layer: window - 1 },
  c10ttlEndlessMatching: { layer: window - 1 },
  c10ttlBfReadyView: { layer: window - 1 },
  c10ttlNetPlay: {},
  c10ttlJoinBf: { layer: window + 1 },
  c10ttlHallTip: { layer: dialog },
  c10ttlSelectCustoms: {},
  c10ttlSelectRankMode: {},
  c10ttlRank: { layer: window + 1 },
  c10ttlBuyStrength: { layer: window + 2 },
});

bundle('ui_c10ttl', () => import('./windows.ts'));
