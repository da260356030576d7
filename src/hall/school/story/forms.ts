import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

// On this layer, the story covers the screen, but neither gifts nor dialogs.
registerForms('hall_story', { uiHallStoryGuide: { layer: LAYER.popup - 1 } });
bundle('hall_story', () => import('./windows.ts'));
