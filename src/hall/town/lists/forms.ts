/*
 * Registers the town list windows without special options and ties their bundle to a dynamic
 * import.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('ui_town_lists', {
  UiTownNotice: {},
  UiTownTask: {},
  UiRank: {},
});
bundle('ui_town_lists', () => import('./windows.ts'));
