import { D } from '../../core/config/D.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import type { Node } from '../../engine/Node.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../ui/forms/UiFrmBase.ts';
import { closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { repeat } from '../../ui/kit/elements/repeat.ts';
import { scroll } from '../../ui/kit/elements/scroll.ts';
import { packCell, showPack } from './packCell.ts';
import { roomPacks } from './roomPacks.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uiSecondary_new: uiSecondary_new;
  }
}

const VIEW_SIZE = [960, 240] as const;
const CELL_WIDTH = 214;
/** Gap between the packs, by the number of packs shown. If there are more than four, `MIN_GAP` applies. */
const GAPS = [0, 0, 150, 80, 30];
const MIN_GAP = 12;

const layout = dialog(
  { size: [1040, 400], title: '兑换穗贝' },
  { 'ScrollView@ScrollView': scroll({ at: [0, -32], size: VIEW_SIZE, horizontal: true }, {}), 'btnClose@': closeBtn() },
);

/**
 * Sells packs of 穗贝, the currency that some rooms use instead of coins. The packs for the highest room level of the
 * selected game come first.
 */
@window('hall_shop://uiSecondary_new', layout)
export class uiSecondary_new extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  /** Always shows the packs of all levels; `_level` is ignored. */
  override reload(_level?: number): void {
    // The packs shown last may be those of another game.
    this.showPacks([]);
    this.ScrollView.scrollTo({ x: 0 });
    void withWaitingOverlay(this.load(), undefined, () => this.node.active);
  }

  override renew(): void {
    void this.load();
  }

  @listen_method(EventName.on_bought)
  on_bought(): void {
    if (this.node.active) void this.load();
  }

  private async load(): Promise<void> {
    const isCurrent = this.trackOpening();
    const goodsIds = roomPacks().flat().reverse();
    const response = await hub.shopService.getShopList_v2(goodsIds);
    if (!isCurrent()) return;

    const availableGoods = response?.goods_info.filter((entry) => entry !== null) ?? [];
    const entries = availableGoods.filter(({ goods_id }) => D.shopGoods[goods_id]);
    if (entries.length) return this.showPacks(entries);

    hub.UiToast.showToast('获取商品数据失败');
    this.hide();
  }

  /** Shows the packs in a row, which is centered if it is shorter than the window. */
  private showPacks(entries: ShopEntry[]): void {
    const cellDistance = CELL_WIDTH + (GAPS[entries.length] ?? MIN_GAP);
    const rowWidth = (entries.length - 1) * cellDistance + CELL_WIDTH;
    const contentWidth = Math.max(VIEW_SIZE[0], rowWidth);

    // x is 0 at the left edge of the content. A pack's position is that of its center.
    const margin = (contentWidth - rowWidth) / 2;
    const firstCellX = margin + CELL_WIDTH / 2;

    const { content } = this.ScrollView;
    transformOf(content!).width = contentWidth;
    repeat(content!, packCell, entries, (cell, entry, index) => {
      cell.setPosition(firstCellX + index * cellDistance, 0);
      const { goods_info: extra, discount } = D.shopGoods[entry.goods_id]!;
      showPack(cell, { ...entry, discount }, { extra });
    });
  }
}
