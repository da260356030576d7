/*
 * Registers the main assistant window and loads its code through dynamic import.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_assistant', { UiAssistantMain: { covers: true } });

bundle('hall_assistant', () => import('./UiAssistantMain.ts'));
