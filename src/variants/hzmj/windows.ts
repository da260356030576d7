/*
 * Registers the bird, ready-list, result and tip windows of both red-dragon games. The two games
 * get identical windows under different names, built from shared factories in one loop, so a
 * change there affects both.
 */
import { recordWords } from '../../table/families/handRecord.ts';
import { type HandResult, handResult, handResultLayout } from '../../table/families/handResult.ts';
import { type ReadyList, readyLayout, readyList } from '../../table/families/readyList.ts';
import { litRevealLayout, revealLayout, type TileReveal, tileReveal } from '../../table/families/tileReveal.ts';
import { hallTipLayout, UiHallTip } from '../../ui/common/UiHallTip.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { ZHONG } from './table.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigamehzmjmaima: TileReveal;
    uigamefkhzmjmaima: TileReveal;
    uigamehzmjyiniaoquanzhong: TileReveal;
    uigamefkhzmjyiniaoquanzhong: TileReveal;
    uiGamehzmjting: ReadyList;
    uiGamefkhzmjting: ReadyList;
    uiGamehzmjResult: HandResult;
    uiGamefkhzmjResult: HandResult;
    uihallhzmjtip: UiHallTip;
    uihallfkhzmjtip: UiHallTip;
  }
}

const caption = (hits: number) => `中${hits}鸟`;

// These keys must equal the `key` fields of `hzmjData` and `fkhzmjData`, because the name of the
// bird window to open is built from that field. For example, `fkhzmj` leads to
// `uigamefkhzmjmaima`.
for (const key of ['hzmj', 'fkhzmj']) {
  window(`ui_hzmj://uigame${key}maima`, revealLayout)(tileReveal({ caption }));
  // A single bird (bonus tile) is shown larger and for longer.
  window(
    `ui_hzmj://uigame${key}yiniaoquanzhong`,
    litRevealLayout,
  )(tileReveal({ caption, tileWidth: 180, lastTileSeconds: 2.5 }));
  // If a hand waits for every tile, each suit has its own line, and the red dragon is shown separately.
  window(`ui_hzmj://uiGame${key}ting`, readyLayout)(readyList({ isShownAside: (value) => value === ZHONG }));
  window(`ui_hzmj://uiGame${key}Result`, handResultLayout)(handResult({ wordsOf: recordWords }));
  // The class expression is evaluated in each pass, so each game registers a separate class.
  window(`ui_hzmj://uihall${key}tip`, hallTipLayout)(class extends UiHallTip {});
}
