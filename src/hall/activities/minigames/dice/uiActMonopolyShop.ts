/*
 * Wraps a generic token shop in a window of its own. `init` creates one `TokenShop` on the root
 * node that the layout provides, and it must run first, because the other methods use that object.
 * Opening the window, renewing it and a change in the player's bag then all end in the same `open`
 * call.
 */
import { ShopType } from '../../../../core/constants/shopGoods.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import type { Node } from '../../../../engine/Node.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../../ui/forms/UiFrmBase.ts';
import { dim, screen } from '../../../../ui/kit/elements/basic.ts';
import { closeOnTapOutside } from '../../../../ui/kit/elements/closeOnTap.ts';
import { TokenShop, tokenShop } from '../../taskPages/TokenShop.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActMonopolyShop: uiActMonopolyShop;
  }
}

const layout = screen({
  background: closeOnTapOutside(dim()),
  'root@': tokenShop('寻宝商店', 'art://item-board-coin'),
});

/** The shop of the dice game, where players spend the special coins that they win on the board. */
@window('hall_dice://uiActMonopolyShop', layout)
export class uiActMonopolyShop extends formOf(layout) {
  private shop!: TokenShop;

  override aniType = UI_ANI_TYPE.ani_from_mini;

  override init(node: Node): void {
    super.init(node);
    this.shop = new TokenShop(this.root, ShopType.MonopolyItem, globalData.MonoPolyItemID);
    // The close button belongs to the layout that `tokenShop` builds, but its click is wired here.
    UIEventListener.Get(this.shop_hide).Click(() => this.hide());
  }

  override reload(): void {
    this.root.active = true;
    void this.shop.open();
  }

  override renew(): void {
    void this.shop.open();
  }

  @listen_method(EventName.on_bag_itemChange)
  on_bag_itemChange(): void {
    // A change that arrives while the window isn't running is ignored; `reload` calls `open`
    // anyway.
    if (this.isRunning) void this.shop.open();
  }
}
