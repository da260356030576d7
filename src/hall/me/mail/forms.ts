/*
 * Registers the mailbox window, whose code is loaded by a dynamic import.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_mail', { UiHallMail: {} });
bundle('hall_mail', () => import('./UiHallMail.ts'));
