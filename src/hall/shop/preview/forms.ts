/*
 * Registers the preview window on the dialog layer and imports its code on demand.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

registerForms('hall_preview', { uiTablePreview: { layer: LAYER.dialog } });
bundle('hall_preview', () => import('./uiTablePreview.ts'));
