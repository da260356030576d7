import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

registerTable({ games: [4131], load: () => import('./table.ts'), isfangyan: true });
registerTable({ games: [4066], load: () => import('./shiyan.ts'), isfangyan: true });
registerTable({ games: [4099, 4117, 4126, 4147], load: () => import('./crazy.ts'), isfangyan: true });

const aboveTable = (distance: number) => ({ layer: LAYER.table + distance, showMask: false });
const [beside, list, choice, show] = [aboveTable(1), aboveTable(2), aboveTable(3), aboveTable(4)];

registerForms('ui_kwx', {
  uigamecjwfkwxoper: choice,
  uigameshiykwxoper: choice,
  uigameshiykwxjiapiao: choice,
  uigameshiykwxting: list,
  uigameshiykwxbupai: beside,
  uigamecjwfkwxhupai: beside,
  uigameshiykwxhupai: beside,
  uigameshiykwxmaima: show,
  uigamefkkwxmaima: show,
  uigamecjwfkwxmaima: show,
  uigameshiykwxopertips: show,
  uigameshiykwxbaofen: show,
  uigamecjwfkwxbighu: show,
  uigamecjwfkwxresult: { layer: LAYER.dialog },
  uigameshiykwxresult: { layer: LAYER.dialog },
});

bundle('ui_kwx', () => import('./windows.ts'));
