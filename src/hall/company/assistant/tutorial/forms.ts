/*
 * Registers the tutorial's window in the dialog layer without a mask, and its bundle with a
 * deferred import.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_assistant_tutorial', { UiAssistantGuide: { layer: LAYER.dialog, showMask: false } });

bundle('hall_assistant_tutorial', () => import('./UiAssistantGuide.ts'));
