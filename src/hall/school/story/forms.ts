import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

// Kept on this layer so that the story covers the screen, but not gifts or dialogs.
registerForms('hall_story', { uiHallStoryGuide: { layer: LAYER.popup - 1 } });
bundle('hall_story', () => import('./windows.ts'));
