/*
 * Loads the goods of one shop, joins them into pairs that contain the same item, and draws a cell
 * per pair with a button for each way to pay. Opening, renewing, a retry, a change of the player's
 * items and a purchase all end in load, which alone fills the list. The filter there decides what
 * may be shown, and fill relies on it without checking again.
 */
import { D } from '../../../../core/config/D.ts';
import { onOffManager } from '../../../../core/config/OnOffManager.ts';
import { OnOffType } from '../../../../core/config/OnOffType.ts';
import { ShopType } from '../../../../core/constants/shopGoods.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { REWARD_MISSED } from '../../../../core/tools/watchAd.ts';
import type { ShopEntry } from '../../../../core/wire/hall/shop.ts';
import type { Node } from '../../../../engine/Node.ts';
import { priceBtn, showPrice } from '../../../../hall/widgets/priceBtn.ts';
import { showFittedPicture } from '../../../../hall/widgets/showFittedPicture.ts';
import { hub } from '../../../../hub.ts';
import { AdSceneType } from '../../../../net/commercials/AdSceneType.ts';
import { itemCountText } from '../../../../services/player/me.ts';
import { isWithinLimit, limitText, refusalReason } from '../../../../services/shop/goodsTexts.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../../ui/forms/UiFrmBase.ts';
import { answerNote } from '../../../../ui/kit/elements/answerNote.ts';
import { image, text } from '../../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../../ui/kit/elements/dialog.ts';
import { list } from '../../../../ui/kit/elements/lists.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { pairGoods } from './goodsPairs.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlShop: c10ttlShop;
  }
}

const limitLabel = (x: number) => text('', { at: [x, -38], font: 'text', fontSize: 17, color: INK.second });

/**
 * The part of a key before the @ is the name under which fill finds the element. The left half
 * belongs to diamonds and the right half to advertisements: buttons 144 wide at -78 and 78 span
 * -150 to -6 and 6 to 150, which leaves a gap of 12.
 */
const goodsCell = card(
  { size: [330, 226] },
  {
    light: image('art://light-glow', { at: [-98, 44], size: [130, 120], color: '#FFE9A8' }),
    'picture@Sprite': image(null, { at: [-98, 44], size: [88, 88] }),
    'name@Label': text('', { at: [-36, 88], anchor: [0, 0.5], fontSize: 26, weight: 900 }),
    'desc@Label': text('', {
      at: [62, 28],
      size: [196, 76],
      align: 'left',
      fit: 'wrap',
      fontSize: 18,
      color: INK.second,
    }),
    'own@Label': text('', { at: [-98, -14], font: 'text', fontSize: 18, weight: 700, color: INK.warning }),
    'diamondLimit@Label': limitLabel(-78),
    'advLimit@Label': limitLabel(78),
    'btndiamond@': priceBtn({ at: [-78, -76], size: [144, 54] }),
    'btnadv@': priceBtn({ at: [78, -76], size: [144, 54] }),
  },
);

/**
 * Three columns of cells 330 wide with two gaps of 14 take 1018, which just fits the list's width
 * of 1020. A wider cell or gap needs a wider list.
 */
const layout = dialog(
  { size: [1110, 600], title: '凑十商店' },
  {
    'view@ListView': list({ at: [-4, -32], size: [1020, 466], item: goodsCell, column: 3, gap: 14 }),
    'note@AnswerNote': answerNote('暂无商品'),
    'btnClose@': closeBtn(),
  },
);

/**
 * Sells items that add prop tiles (tiles with an effect) to the endless game, each for diamonds or for watching an
 * advertisement.
 */
@window('ui_c10pages://c10ttlShop', layout)
export class c10ttlShop extends formOf(layout) {
  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    // A retry goes straight to load, so unlike reload it neither refreshes the strength nor sets
    // the loading state itself.
    this.note.retried.on(() => void this.load());
  }

  override reload(): void {
    hub.GC10ttlService.refreshStrength();
    this.note.showState('loading', this.view.count);
    void this.load();
  }

  override renew(): void {
    void this.load();
  }

  /**
   * Reloads the goods when the player's items have changed. The event is also sent after a login, so that items of a
   * purchase whose response was lost appear, too.
   */
  @listen_method(EventName.on_bag_itemChange)
  on_bag_itemChange(): void {
    // The event can arrive while the window is closed. No request is sent then, since reload
    // fetches the goods at the next opening anyway.
    if (this.node.active) void this.load();
  }

  private async load(): Promise<void> {
    // Taken before the request, so that a reply which comes too late for this opening is dropped
    // instead of being drawn.
    const isCurrent = this.trackOpening();
    const response = await hub.shopService.getShopList({ shop_id: ShopType.c10Shop });
    if (!isCurrent()) return;
    // Only the note changes on failure. The list keeps the cells of an earlier load, and their
    // count is passed on with the state.
    if (!response) {
      this.note.showState('failed', this.view.count);
      return;
    }

    // Two neighbouring goods without a known item also form a pair, because undefined equals
    // undefined. The filter removes such pairs, and checking the first entry is enough since both
    // lead to the same item.
    const pairs = pairGoods(response.goods_list, itemOf).filter(([{ goods_id }]) => itemOf(goods_id));
    // Counts the pairs that are left, not the goods in the reply: two goods with an unknown item
    // give 0 here.
    this.note.showState('loaded', pairs.length);
    this.view.show('goods', pairs, (node, pair) => this.fill(node, pair));
  }

  private fill(node: Node, [forDiamonds, forAdvert]: [ShopEntry, ShopEntry]): void {
    const parts = fieldsOf(node, goodsCell);
    // Cannot be undefined, because load has filtered out pairs without an item. The item of the
    // diamond entry stands for both entries.
    const item = itemOf(forDiamonds.goods_id)!;

    parts.name.text = item.itemName;
    parts.desc.text = item.itemDes ?? '';
    parts.own.text = itemCountText(item.itemId, (count) => `剩余${count}张`);
    void showFittedPicture(parts.picture, item.itemIcon, [88, 88]);

    parts.diamondLimit.text = limitText(forDiamonds);
    this.setUpButton(parts.btndiamond, forDiamonds);

    parts.advLimit.text = limitText(forAdvert);
    this.setUpButton(parts.btnadv, forAdvert);
    const hasAdverts = onOffManager.getOnff(OnOffType.hall_ad);
    // Without adverts, both the button and its limit text disappear. The advert entry must still
    // be in the reply, as pairGoods would otherwise drop the item altogether.
    parts.btnadv.active = parts.advLimit.node.active = hasAdverts;
  }

  private setUpButton(button: Node, entry: ShopEntry): void {
    // Only an explicit 0 blocks the goods, so an entry without can_buy depends on its limit alone.
    // A greyed-out button still gets its click handler, which can then tell the reason.
    const isUnavailable = !isWithinLimit(entry) || entry.can_buy === 0;
    showPrice(button, D.shopGoods[entry.goods_id]!, { isGreyedOut: isUnavailable });

    UIEventListener.Get(button).Click(() => {
      // Null if the player can buy the goods, or an empty text if there is nothing to explain.
      const refusal = refusalReason(entry);
      // The comparison with null matters: an empty text is falsy, too, so a plain truth test would
      // buy goods that are refused without an explanation.
      if (refusal === null) void this.buy(entry.goods_id);
      else if (refusal) hub.UiToast.showToast(refusal);
    });
  }

  /**
   * Buys the goods and reloads the list. It shows how many times the goods can still be bought, which changes even if
   * the player's items don't.
   */
  private async buy(goodsId: number): Promise<void> {
    await hub.shopManager.buy(goodsId, { advert: { scene: AdSceneType.ad_41, owner: this, skipped: REWARD_MISSED } });
    // The outcome of the purchase isn't looked at, so the list is also loaded again after a failed
    // one. If the window was closed in the meantime, nothing is loaded.
    if (this.node.active) await this.load();
  }
}

/**
 * Goods without a row or a reward are looked up under key 0. The constant may stand below the
 * class because only load and fill use it, and they run after the module has been set up.
 */
const itemOf = (goodsId: number) => D.itemList[D.shopGoods[goodsId]?.goods_reward ?? 0];
