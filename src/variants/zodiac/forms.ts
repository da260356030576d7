import { bundle } from '../../engine/assets/bundles.ts';
import { registerTable } from '../../table/table.ts';
import { LAYER, registerForms } from '../../ui/forms/UI_CONFIG.ts';

// A recorded message has one list of tiles, which can't say who won on which of a flip.
registerTable({ games: [4123], load: () => import('./dbxl.ts'), isreplay: false });
registerTable({ games: [4146], load: () => import('./animals.ts'), isreplay: false });
registerTable({ games: [4150], load: () => import('./stars.ts'), isreplay: false });

const [list, choice, show] = [2, 3, 4].map((above) => ({ layer: LAYER.table + above, showMask: false }));

registerForms('ui_zodiac', {
  uiGame12xzOper: choice!,
  uigame12xzting: list!,
  uigame12xzAngerSelect: show!,
  uigamedbxlTMSelect: show!,
  uigame12xzJssk: show!,
  uigame12xzStarSign: show!,
  uigame12xzBtns: { layer: LAYER.table + 1, showMask: false },
  uigame12xzTuiJian: { layer: LAYER.dialog },
});

for (const game of ['12xz', 'dbxl']) {
  registerForms('ui_zodiac', {
    [`UiGame${game}Result`]: { layer: LAYER.dialog },
    [`uiGame${game}diss`]: { layer: LAYER.dialog },
  });
}

bundle('ui_zodiac', () => import('./windows.ts'));
