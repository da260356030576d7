import { bundle } from '../../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_assistant', { UiAssistantMain: { layer: LAYER.window - 1, covers: true } });

bundle('hall_assistant', () => import('./UiAssistantMain.ts'));
