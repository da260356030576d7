import type { Node } from '../../engine/Node.ts';
import { handResult, handResultLayout } from '../../table/families/handResult.ts';
import { revealLayout, TileReveal, tileReveal } from '../../table/families/tileReveal.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import type { hzmjData } from './table.ts';

window('ui_hzmj://uigamehzmjmaima', revealLayout)(tileReveal({ caption: (hits) => `中${hits}鸟` }));

/** A single bird decides alone: it is seen large, and longer. */
window(
  'ui_hzmj://uigamehzmjyiniaoquanzhong',
  revealLayout,
)(
  class extends TileReveal {
    protected override readonly options = { seen: 2.5 };

    override init(node: Node): void {
      super.init(node);
      this.tiles.setScale(2);
    }
  },
);

window(
  'ui_hzmj://uiGamehzmjResult',
  handResultLayout,
)(handResult(({ currSuanfen398 }: hzmjData, site) => currSuanfen398?.playArr[site]?.huName));
