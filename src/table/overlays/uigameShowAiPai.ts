import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { screen } from '../../ui/kit/elements/basic.ts';
import { roundBtn } from '../../ui/kit/elements/buttons.ts';
import { autoLayout, numberedKids } from '../../ui/kit/elements/rows.ts';
import { flatTile } from '../../ui/kit/elements/tiles.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { mjTools } from '../mjTools.ts';
import type { common } from '../protocol/common.ts';
import type { MessageOf } from '../protocol/TableMessages.ts';
import { showFlatTile } from '../screens/flatTiles.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameShowAiPai: uigameShowAiPai;
  }
}

const TILE_WIDTH = 30;
const HAND_POSITIONS = [
  [0, -100],
  [260, 90],
  [0, 250],
  [-260, 90],
] as const;

const layout = screen({
  'root@': numberedKids(HAND_POSITIONS.length, (view) =>
    autoLayout({ at: HAND_POSITIONS[view], layout: { spacingX: 0 } }, {}),
  ),
  'btn_close@': roundBtn('art://glyph-close', { at: [250, 250], size: [40, 40] }),
});

/** Shows the other players' tiles, for testing. */
@window('ui_game_base://uigameShowAiPai', layout)
export class uigameShowAiPai extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_close).Click(() => this.hide());
  }

  /** Hides the window with the other players' tiles, or reopens it with its last content. */
  show_active(): void {
    // The cast gives `show` the arguments of this class's `reload`.
    if (this.node.active) this.hide();
    else (this as uigameShowAiPai).show();
  }

  /** Shows the tiles of each other player at their seat. Unknown tiles, which have the value 0, are left out. */
  override reload(hands?: MessageOf<typeof common.OTHER_HANDS>): void {
    if (!hands) return;

    for (const row of this.root.children) row.removeChildren();

    for (const [site, { paiArr: tiles }] of hands.players.entries()) {
      const isOwnHand = site === globalData.mySite;
      const row = this.root.children[mjTools.site_2_index(site)];
      if (isOwnHand || !row) continue;

      for (const { paiVal: value } of tiles) {
        const isKnown = value !== 0;
        if (isKnown) showFlatTile(buildNode(flatTile(TILE_WIDTH), 'tile', row), value);
      }
    }
  }
}
