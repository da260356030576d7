/*
 * Puts the record service on the hub, registers the form with `release` set, and gives the bundle
 * its loader.
 */
import { bundle } from '../../../../engine/assets/bundles.ts';
import { hub } from '../../../../hub.ts';
import { registerForms } from '../../../../ui/forms/UI_CONFIG.ts';
import { goldRecordService } from './goldRecordService.ts';

hub.goldRecordService = goldRecordService;

registerForms('hall_gold_records', { UiGoldRecord: { release: true } });

bundle('hall_gold_records', () => import('./UiGoldRecord.ts'));
