import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('ui_bf', {
  UiBfMain: { showMask: false, covers: true },
  UiBfJoin: {},
  UiBfMyRoom: {},
  UiBfCreate: {},
  UiBfAddGame: { layer: LAYER.popup },
  // The list of friends stays on this layer, so that the table's menu can open in front of it.
  UiBfFriendList: { layer: LAYER.table, showMask: false },
});

bundle('ui_bf', () => import('./windows.ts'));
