import { handResult, handResultLayout } from '../../table/families/handResult.ts';
import { revealLayout, tileReveal } from '../../table/families/tileReveal.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import type { hzmjData } from './table.ts';

window('ui_hzmj://uigamehzmjmaima', revealLayout)(tileReveal({ caption: (hits) => `中${hits}鸟` }));

/** A single bird is seen large, and longer. */
window('ui_hzmj://uigamehzmjyiniaoquanzhong', revealLayout)(tileReveal({ size: 180, seen: 2.5 }));

window(
  'ui_hzmj://uiGamehzmjResult',
  handResultLayout,
)(handResult(({ currSuanfen398 }: hzmjData, site) => currSuanfen398?.playArr[site]?.huName));
