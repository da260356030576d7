/*
 * Registers three forms under one bundle name and gives that bundle a function importing their
 * windows.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('ui_townvisit', {
  uitownmain: { covers: true },
  UiCityOther: { covers: true },
  UiTownOther: { covers: true },
});

bundle('ui_townvisit', () => import('./windows.ts'));
