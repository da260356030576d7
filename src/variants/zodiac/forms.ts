/*
 * Registers three games and the windows they use. Game and window code sits behind dynamic
 * imports, so running these registrations loads neither; each import starts when its callback is
 * called.
 */
import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';
import { TABLE_KEYS } from './codes.ts';
import { ANIMALS, STARS } from './faces.ts';

// Game 4123 passes no `faces`, while the other two name the tile pictures they start with.
registerTable({ games: [4123], load: () => import('./dbxl.ts'), isfangyan: true });
registerTable({ games: [4146], load: () => import('./animals.ts'), isfangyan: true, faces: ANIMALS });
registerTable({ games: [4150], load: () => import('./stars.ts'), isfangyan: true, faces: STARS });

const aboveTable = (distance: number) => ({ layer: LAYER.table + distance, showMask: false });
/**
 * Four consecutive layers, from `LAYER.table + 1` for `buttons` to `LAYER.table + 4` for `show`,
 * none of them with a mask.
 */
const [buttons, list, choice, show] = [aboveTable(1), aboveTable(2), aboveTable(3), aboveTable(4)];

registerForms('ui_zodiac', {
  uiGame12xzOper: choice,
  uiGameSexzOper: choice,
  uigame12xzting: list,
  uigame12xzAngerSelect: show,
  uigamedbxlTMSelect: show,
  uigame12xzHuType: show,
  uigame12xzJssk: show,
  uigame12xzJrjd: show,
  uigamedbxlJrjd: show,
  uigame12xzStarSign: show,
  uigame12xzBtns: buttons,
  uigame12xzTuiJian: { layer: LAYER.dialog },
  uigamesexzTuiJian: { layer: LAYER.dialog },
});

// Window names are built from the key, so a new key needs windows with exactly these names,
// including the capital U in the first.
for (const game of TABLE_KEYS) {
  registerForms('ui_zodiac', {
    [`UiGame${game}Result`]: { layer: LAYER.dialog },
    [`uiGame${game}diss`]: { isResult: true },
    [`uiGame${game}userflg`]: show,
  });
}

bundle('ui_zodiac', () => import('./windows.ts'));
