/*
 * Registers the table of game 4113 and its windows. The table and the window code are imported by
 * separate loaders, so importing this module alone loads neither.
 */
import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

/** Tile faces of the element cards, which can be drawn like tiles. */
const faces = { 54: 'wind', 55: 'forest', 56: 'fire', 57: 'mountain' };
registerTable({ games: [4113], load: () => import('./table.ts'), isfangyan: true, faces });

const sidePanel = { layer: LAYER.table + 1, showMask: false };
/**
 * Lies above the side panel (+1) and `uiGameting_flhs` (+2), so both stay visible beneath it.
 */
const overlay = { layer: LAYER.table + 4, showMask: false };

registerForms('ui_flhs', {
  uigameflhsSkill: sidePanel,
  uigameflhsSkill_huo: overlay,
  uigameflhsSkill_cardinfo: overlay,
  uigameflhsSkill_get: overlay,
  uigameflhsSkill_use: overlay,
  uigameflhsHuType: overlay,
  uiGameting_flhs: { layer: LAYER.table + 2, showMask: false },
  UiGameflhsResult: { layer: LAYER.dialog },
});

bundle('ui_flhs', () => import('./windows.ts'));
