/*
 * Puts three gift windows one layer above `LAYER.window` and ties the bundle address of the group
 * and of each page to one import, so their code loads on demand.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

const layer = LAYER.window + 1;

registerForms('hall_gifts_lists', {
  uiActLevelGift: { layer },
  uiActQuickToRoom: { layer },
  uiActSuperGift: { layer },
});
const pages = ['uiActSuperGift', 'uiActQuickToRoom', 'prefab/uiActLevelGift'].map((name) => `ui_act://${name}`);
for (const address of ['hall_gifts_lists', ...pages]) bundle(address, () => import('./windows.ts'));
