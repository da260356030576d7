/*
 * Declares the form under the same bundle name that dynamically imports its class.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_activities', { UiActMain: {} });
bundle('hall_activities', () => import('./UiActMain.ts'));
