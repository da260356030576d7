import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('ui_bf', {
  UiBfMain: { layer: LAYER.hall + 1, showMask: false },
  UiBfJoin: {},
  UiBfMyRoom: {},
  UiBfCreate: {},
  UiBfAddGame: { layer: LAYER.popup },
  UiBfFriendList: { layer: LAYER.table + 2, showMask: false },
});

bundle('ui_bf', () => import('./windows.ts'));
