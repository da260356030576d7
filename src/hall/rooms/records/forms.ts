/*
 * Puts the friend-room record service on the hub, registers the bundle's three forms, two of them
 * as popups, and gives the bundle its loader.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { hub } from '../../../hub.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';
import { fightInfoService } from './fightInfoService.ts';

hub.fightInfoService = fightInfoService;

registerForms('ui_bf_record', {
  UiBfRecord: {},
  UiBfRecordDetail: { layer: LAYER.popup },
  uiInputNumber: { layer: LAYER.popup },
});

bundle('ui_bf_record', () => import('./windows.ts'));
