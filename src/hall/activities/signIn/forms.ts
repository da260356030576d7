import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

// These windows are placed above those that open them, and below the popups that show their rewards.
const layer = LAYER.window + 1;

registerForms('hall_signin', {
  uiActMonthSign: { layer },
  uiActBuqian: { layer: layer + 1 },
  uiActSignIn: { layer },
  UiActSevenSignIn: { layer },
  UiActSevenSignInGQ: { layer },
  UiActSevenSignInYD: { layer },
  UiActSevenSignInCJ: { layer },
  uiactsevensigninUserBack: { layer },
  UiActTimeLogin: { layer },
  uiActVipSignin: { layer },
});
const hosted = [
  'ui_act://uiActMonthSign',
  'ui_act://uiactsevensigninUserBack',
  'ui_game_base://c10ttl/c10ttlSevenSignin',
];
for (const address of ['hall_signin', ...hosted]) {
  bundle(address, () => import('./windows.ts'));
}
