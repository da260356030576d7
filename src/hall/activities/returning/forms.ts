/*
 * Registers the window for returning players and loads its code on demand.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_returning', { uiActRegressionUser: { covers: true } });
bundle('hall_returning', () => import('./uiActRegressionUser.ts'));
