import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('ui_town_lists', {
  UiTownNotice: {},
  UiTownTask: {},
  UiRank: { layer: LAYER.window - 1 },
});
bundle('ui_town_lists', () => import('./windows.ts'));
