/*
 * Registers the windows of the profile, the bundle with their code and the pictures for portrait
 * addresses.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { registerPictures } from '../../../engine/assets/pictures.ts';
import { registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_profile', {
  UiUserHome: {},
  uiHallChangeInfo: {},
  uiUserInfoManagement: {},
  UiHallInformationflow: {},
  uihallresult: {},
  uiexchangesuibei: {},
});

// The windows' code is imported when this function is called, not together with this registration.
bundle('hall_profile', () => import('./windows.ts'));

/** The portraits that players can choose. Other players see them, too. */
registerPictures({
  'ab_role_head://*': (name) => `art://face-${String(Number.parseInt(name, 10) || 1).padStart(2, '0')}`,
});
