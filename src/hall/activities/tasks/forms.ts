/*
 * Registers the task window in the `hall_tasks` bundle, whose code comes from a dynamic import.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_tasks', { UiHallTask: {} });
bundle('hall_tasks', () => import('./UiHallTask.ts'));
