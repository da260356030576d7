import { bundle } from '../../engine/assets/bundles.ts';
import { registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerForms('battle_lobby', { UiGoldMain_other: { showMask: false } });
bundle('battle_lobby', () => import('./UiGoldMain_other.ts'));
