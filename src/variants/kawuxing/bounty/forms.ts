/*
 * Registers game 4144 and its windows when imported, while the table and window code sit behind
 * dynamic imports that run on demand.
 */
import { bundle } from '../../../engine/assets/bundles.ts';
import { registerTable } from '../../../table/table.ts';
import { LAYER, registerForms } from '../../../ui/forms/UI_CONFIG.ts';

/**
 * 58 and 59 aren't tile values but the faces that `getShowPaiVal` returns for red fives.
 */
const faces = { 55: 'flag-blue', 56: 'flag-green', 57: 'flag-red', 58: 'five-bamboo-red', 59: 'five-dots-red' };
registerTable({ games: [4144], load: () => import('./table.ts'), isfangyan: true, faces });

const above = (number: number) => ({ layer: LAYER.table + number, showMask: false });

registerForms('ui_bounty', {
  uigamexsPai: above(1),
  uigamexskwxuserflg: above(3),
  uigamexsZhanqiInfo: above(4),
  uigamexskwxmaima: above(4),
  uigamexskwxAnimation: above(4),
  uigamexskwxdiss: { layer: LAYER.window, isResult: true },
  uigamexskwxresult: { layer: LAYER.dialog },
});

bundle('ui_bounty', () => import('./windows.ts'));
