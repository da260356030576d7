/*
 * Registers the lobby's form and ties its bundle to a deferred import.
 */
import { bundle } from '../../engine/assets/bundles.ts';
import { registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerForms('battle_lobby', { UiGoldMain_other: { showMask: false, covers: true } });
bundle('battle_lobby', () => import('./UiGoldMain_other.ts'));
