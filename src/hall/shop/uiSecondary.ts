import { D } from '../../core/config/D.ts';
import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { repeat } from '../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { tabList } from '../../ui/kit/elements/tabList.ts';
import { packCell, showPack } from './packCell.ts';
import { ROOM_LEVELS, roomPacks } from './roomPacks.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiSecondary: uiSecondary;
  }
}

/** Maximum number of packs shown, because no more fit next to each other. */
const MAX_PACKS = 4;

const layout = dialog(
  { size: [1160, 420], title: '兑换穗贝' },
  {
    'tabs@TabList': tabList({ at: [-468, -31], size: [176, 300], tab: [168, 56] }),
    'page@': autoLayout({ at: [86, -31], layout: { spacingX: 12 } }, {}),
    'btnClose@': closeBtn(),
  },
);

/**
 * Sells packs of 穗贝, the currency that some rooms use instead of coins, with a tab for each room level of the selected
 * game.
 */
@window('hall_shop://uiSecondary', layout)
export class uiSecondary extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.tabs.chosen.on(({ id }) => this.showLevel(id));
  }

  /** If the wanted level has no packs, the highest level that has some is shown. */
  override reload(wantedLevel = 0): void {
    const levels: number[] = [];
    for (const [level, goodsIds] of roomPacks().entries()) {
      if (goodsIds.length) levels.push(level);
    }

    this.tabs.show(levels.map((id) => ({ id, name: ROOM_LEVELS[id]! })));
    const highestLevel = levels.at(-1) ?? 0;
    this.tabs.choose(levels.includes(wantedLevel) ? wantedLevel : highestLevel);
  }

  private showLevel(level: number): void {
    const goodsIds = roomPacks()[level]!.slice(0, MAX_PACKS);
    const goods = goodsIds.flatMap((id) => D.shopGoods[id] ?? []);
    repeat(this.page, packCell, goods, (cell, { goods_id, currency }) => {
      // This window doesn't fetch how many packs were bought already, so the counts are 0.
      const entry = { goods_id, currency, can_buy: 1, total_buy_count: 0, current_buy_count: 0 } as ShopEntry;
      showPack(cell, entry, { buy: () => void hub.shopManager.buy(goods_id) });
    });
  }
}
