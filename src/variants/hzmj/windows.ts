import { recordText } from '../../table/families/handRecord.ts';
import { handResult, handResultLayout } from '../../table/families/handResult.ts';
import { litRevealLayout, revealLayout, tileReveal } from '../../table/families/tileReveal.ts';
import { hallTipLayout, UiHallTip } from '../../ui/common/UiHallTip.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';

const caption = (hits: number) => `中${hits}鸟`;

for (const key of ['hzmj', 'fkhzmj']) {
  window(`ui_hzmj://uigame${key}maima`, revealLayout)(tileReveal({ caption }));
  // A single bird is seen large, and longer.
  window(`ui_hzmj://uigame${key}yiniaoquanzhong`, litRevealLayout)(tileReveal({ caption, size: 180, seen: 2.5 }));
  window(`ui_hzmj://uiGame${key}Result`, handResultLayout)(handResult(recordText));
  window(`ui_hzmj://uihall${key}tip`, hallTipLayout)(class extends UiHallTip {});
}
