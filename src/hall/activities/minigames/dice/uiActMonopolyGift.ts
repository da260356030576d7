/*
 * Sells up to three dice packs in a dialog opened with an activity and a list of pack ids.
 * `reload` stores these parameters, and `showGoods` then asks the shop for the packs, drops
 * unknown ones and fills a slot for each of the rest. `renew` and purchases made for the same
 * activity run `showGoods` again, so that limits and prices stay current. Without anything to
 * sell, the window explains why in a toast and hides.
 */
import { D } from '../../../../core/config/D.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { REWARD_MISSED } from '../../../../core/tools/watchAd.ts';
import type { ActivityDetail } from '../../../../core/wire/hall/activities.ts';
import type { ShopEntry } from '../../../../core/wire/hall/shop.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import type { Node } from '../../../../engine/Node.ts';
import type { Layout } from '../../../../engine/widgets/Layout.ts';
import { transformOf } from '../../../../engine/widgets/UITransform.ts';
import { hub } from '../../../../hub.ts';
import { contentOf } from '../../../../services/shop/contentOf.ts';
import { isWithinLimit, limitText } from '../../../../services/shop/goodsTexts.ts';
import type { Sale } from '../../../../services/shop/shopTypes.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../../ui/forms/UiFrmBase.ts';
import { heading, text } from '../../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../../ui/kit/elements/dialog.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { card, tray } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { discountFlag } from '../../../widgets/discountFlag.ts';
import { priceBtn, showPrice } from '../../../widgets/priceBtn.ts';
import { showPrizes } from '../../passes/track/prizes.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActMonopolyGift: uiActMonopolyGift;
  }
}

/**
 * Limits the slots and also sets the width of the dialog, where 264 is a slot of 250 plus the gap
 * of 14: 3 * 264 + 50 = 842.
 */
const MAX_PACKS = 3;
/**
 * The item size and gap must match what the grid really shows, because `showContent` computes the
 * row width from them.
 */
const ITEM_SIZE = 84;
const ITEM_GAP = 10;
const ITEMS_PER_ROW = 2;

const slot = card(
  { size: [250, 376] },
  {
    'lb_name@Label': heading('', { at: [0, 156], align: 'center', size: [220, 36], fit: 'shrink' }),
    ground: tray({ at: [0, 26], size: [226, 206] }, {}),
    'items@Layout': autoLayout(
      { at: [0, 26], size: [210, 10], layout: { kind: 'grid', spacingX: ITEM_GAP, spacingY: ITEM_GAP } },
      {},
    ),
    'lb_limit@Label': text('', { at: [0, -98], fontSize: 20, color: INK.second }),
    'buy@': priceBtn({ at: [0, -146], size: [210, 64] }),
    'node_discount@DiscountComp': discountFlag({ at: [-130, 116], scale: 0.8 }),
  },
);

const layout = dialog(
  { size: [MAX_PACKS * 264 + 50, 500], title: '寻宝礼包' },
  { 'giftItems@': autoLayout({ at: [0, -30], layout: { spacingX: 14 } }, {}), 'btn_close@': closeBtn() },
);

interface GiftParms {
  currActiveData: ActivityDetail;
  luxury?: number[];
}

/** Sells packs that contain dice for the board game. */
@window('hall_dice://uiActMonopolyGift', layout)
export class uiActMonopolyGift extends formOf(layout) {
  /**
   * Set by `reload`, which has to run before the other methods read it.
   */
  private parms!: GiftParms;

  override aniType = UI_ANI_TYPE.ani_from_mini;

  override reload(parms: GiftParms): void {
    this.parms = parms;
    // Hides the slots of the previous opening, which would otherwise stay visible until the shop
    // replies.
    for (const node of this.giftItems.children) node.active = false;
    void this.showGoods();
  }

  /**
   * Keeps the parameters and leaves the present slots visible while the goods are fetched again.
   */
  override renew(): void {
    void this.showGoods();
  }

  /** Updates the goods after each purchase for this activity, even if the payment is confirmed late. */
  @listen_method(EventName.on_bought)
  on_bought({ act_id }: Sale): void {
    // Purchases for other activities are ignored, as are those that arrive while the window isn't
    // running.
    if (this.isRunning && act_id === this.parms.currActiveData.act_id) void this.showGoods();
  }

  private async showGoods(): Promise<void> {
    const { luxury: packIds = [] } = this.parms;
    if (!packIds.length) {
      this.closeBecause('所有商品已售罄');
      return;
    }

    // Must be taken before the request. If the window has been closed or reopened by the time the
    // reply arrives, the reply is dropped, so it can't fill the slots with outdated packs.
    const isCurrent = this.trackOpening();
    const reply = await hub.shopService.getShopList_v2(packIds);
    if (!isCurrent()) return;

    // Drops empty entries and goods without a row in the config table. `fillSlot` relies on this
    // when it reads that row without a check.
    const isKnown = (entry: ShopEntry | null): entry is ShopEntry => !!entry && !!D.shopGoods[entry.goods_id];
    // A failed request counts as an empty list, and so ends in the same toast as a reply without
    // known goods.
    const packs = (reply?.goods_info ?? []).filter(isKnown);
    if (!packs.length) {
      this.closeBecause('获取商品数据失败');
      return;
    }

    repeat(this.giftItems, slot, packs.slice(0, MAX_PACKS), (node, pack) => this.fillSlot(node, pack));
  }

  private closeBecause(reason: string): void {
    hub.UiToast.showToast(reason);
    this.hide();
  }

  private fillSlot(node: Node, entry: ShopEntry): void {
    const goods = D.shopGoods[entry.goods_id]!;
    const parts = fieldsOf(node, slot);
    // Fixed when the slot is filled. The refresh after a purchase computes it anew, so a pack that
    // has just reached its limit turns grey.
    const isSoldOut = !isWithinLimit(entry);

    parts.lb_name.text = goods.goods_name;
    parts.lb_limit.text = limitText(entry);
    parts.node_discount.setData({ discount: entry.discount, desk_type: 1 });
    showContent(parts.items, contentOf(entry.goods_id) ?? []);
    showPrice(parts.buy, goods, { isGreyedOut: isSoldOut, formerPrice: entry.dash_price });
    UIEventListener.Get(parts.buy).Click(() => {
      // The activity goes along with the purchase, and its id is what `on_bought` compares later.
      const { act_id, act_type } = this.parms.currActiveData;
      const options = { activity: { act_id, act_type }, advert: { skipped: REWARD_MISSED } };
      // A sold-out pack still reacts to a click, but with an explanation instead of a purchase.
      if (isSoldOut) hub.UiToast.showToast('购买次数已用尽');
      else void hub.shopManager.buy(entry.goods_id, options);
    });
  }
}

/** Shows the items of a pack in rows of two. A single item is centered. */
function showContent(items: Layout, content: Prop[]): void {
  // The width decides how many items fit in a row: one item gives 94 - 10 = 84, and two or more
  // give 2 * 94 - 10 = 178, so a third item starts a new row.
  const columns = Math.min(ITEMS_PER_ROW, content.length);
  showPrizes(items.node, content);
  transformOf(items.node).width = columns * (ITEM_SIZE + ITEM_GAP) - ITEM_GAP;
  // Has to follow the change of width, which the grid uses to break the rows.
  items.arrange();
}
