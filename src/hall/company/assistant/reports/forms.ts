/*
 * Registers the two report windows by name and ties their bundle to dynamic imports of the modules
 * that define them.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { registerForms } from '../../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_assistant_reports', { UiAssistantResult: {}, UiAssistantRecord: {} });

bundle('hall_assistant_reports', () =>
  Promise.all([import('./UiAssistantResult.ts'), import('./UiAssistantRecord.ts')]),
);
