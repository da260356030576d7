import { bundle } from '../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';
import './scene.ts';

const { table, window, dialog } = LAYER;

registerForms('ui_c10ttl', {
  c10ttlCTowerCondition: { layer: table, showMask: false },
  c10ttlDoubleHit: { layer: table, showMask: false },
  c10ttlLive: { layer: table, showMask: false },
  c10ttlUser: { layer: table, showMask: false },
  c10ttlExchangeAni: { layer: table + 1, showMask: false },
  c10ttlGoldRemoveAni: { layer: table + 1, showMask: false },
  c10ttlOpening: { layer: table + 1, showMask: false },
  c10ttlRemoveAni: { layer: table + 1, showMask: false },
  c10ttlTips: { layer: table + 2, showMask: false },

  c10ttlStart: { layer: window - 2 },
  c10ttlClimbingTowerMain: { layer: window - 1 },
  c10ttlDiss: { layer: window - 1 },
  c10ttlCTowerDiss: { layer: window - 1 },
  c10ttlGoldDiss: { layer: window - 1 },
  c10ttlMatching: { layer: window - 1 },
  c10ttlEndlessMatching: { layer: window - 1 },
  c10ttlBfReadyView: { layer: window - 1 },
  c10ttlNetPlay: {},
  c10ttlJoinBf: { layer: window + 1 },
  c10ttlHallTip: { layer: dialog },
  c10ttlSelectCustoms: {},
  c10ttlSelectRankMode: {},
  c10ttlRank: { layer: window + 1 },
  c10ttlSetting: { layer: window + 1 },
  c10ttlBuyStrength: { layer: window + 2 },
});

bundle('ui_c10ttl', () => import('./windows.ts'));
