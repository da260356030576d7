/*
 * Shows the offers for one skin in a dialog and starts the purchase of the one that is tapped. The
 * caller hands the skin's id and its offers to `reload`, which fills the title, name and picture
 * and builds a row for each offer through `showOffer`. Both values stay in fields, because the
 * click and event handlers need them later. A tap either shows a toast or passes the goods to the
 * shop manager. The window doesn't wait for that call to finish: events close it after a purchase,
 * a reconnect or a lost response.
 */
import { D } from '../../../../core/config/D.ts';
import { costsItem, ShopCurrency, ShopType } from '../../../../core/constants/shopGoods.ts';
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { log } from '../../../../engine/log.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { shortDressNameOf } from '../../../../services/player/items.ts';
import { expireText } from '../../../../services/shop/goodsTexts.ts';
import { bonusOf } from '../../../../services/shop/offers.ts';
import type { Sale } from '../../../../services/shop/shopTypes.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../../ui/forms/UiFrmBase.ts';
import { heading, image, text } from '../../../../ui/kit/elements/basic.ts';
import { closeBtn } from '../../../../ui/kit/elements/buttons.ts';
import { changingTitle, dialog } from '../../../../ui/kit/elements/dialog.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { scroll } from '../../../../ui/kit/elements/scroll.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import type { GoodsRow } from '../../../../ui/shop/goods.ts';
import { priceRow } from '../../../shop/OfferDetail.ts';
import { goodsBackground } from '../../../widgets/goodsBackground.ts';
import { showPrice } from '../../../widgets/priceBtn.ts';
import { purse } from '../../../widgets/purse.ts';
import { showFittedPicture } from '../../../widgets/showFittedPicture.ts';
import { backgroundColorOfDress } from './dressCell.ts';
import { offerPrice } from './dressOffers.ts';

const { activity, money } = ShopCurrency;
const HEIGHT = 480;
/**
 * Used both for the sprite in the layout and for the picture drawn in `reload`, so that the
 * background fits its frame without being stretched.
 */
const BACKGROUND_SIZE = [250, 190] as const;

const layout = dialog(
  { size: [760, HEIGHT], title: '' },
  {
    'head@Label': changingTitle(HEIGHT),
    'purse@UserBeanComp': purse([350, 130]),
    'ground@Sprite': image(null, { at: [-216, 0], size: BACKGROUND_SIZE }),
    'icon@Sprite': image(null, { at: [-216, 0] }),
    'goodname@Label': heading('', { at: [-216, -124], align: 'center', size: [290, 36], fit: 'shrink' }),
    'tips@Label': text('', { at: [-216, -174], size: [290, 56], fit: 'wrap', fontSize: 20, color: INK.second }),
    'btnGroup@ScrollView': scroll({ at: [144, -58], size: [360, 296], flow: 14, bar: false }, {}),
    'btnClose@': closeBtn(),
  },
);

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiBackpackBuyTips: uiBackpackBuyTips;
  }
}

/** Lists all offers for a skin, and how long the skin lasts with each of them. */
@window('hall_wardrobe://uiBackpackBuyTips', layout)
export class uiBackpackBuyTips extends formOf(layout) {
  private dressId = 0;
  private offers: readonly GoodsRow[] = [];

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
  }

  /**
   * Name, description and picture come from the first offer, so the offers are expected to be for
   * the same skin. Without an offer, the window hides itself before it touches any label.
   */
  override reload(dressId = 0, offers: readonly GoodsRow[] = []): void {
    this.dressId = dressId;
    this.offers = offers;

    const [firstOffer] = offers;
    if (!firstOffer) {
      log.debug('uiBackpackBuyTips: no offer for', dressId);
      this.hide();
      return;
    }

    // One offer that can be paid with money or an item is enough for the title that speaks of
    // buying. If there is none, the title speaks of obtaining the skin instead.
    const canBePaid = offers.some(({ currency }) => currency === money || costsItem(currency));
    this.head.text = canBePaid ? '购买装扮' : '获取装扮';

    const item = D.itemList[firstOffer.goods_reward];
    this.goodname.text = shortDressNameOf(dressId) || firstOffer.goods_name;
    // `||` rather than `??`, so that an empty text in the config table also falls through to the
    // next source.
    this.tips.text = firstOffer.goods_info || item?.itemDes || '';
    this.ground.picture = goodsBackground(backgroundColorOfDress(dressId), BACKGROUND_SIZE);
    void showFittedPicture(this.icon, item?.itemIcon, [210, 150]);

    repeat(this.btnGroup.content!, priceRow, offers, (node, offer) => this.showOffer(node, offer));
  }

  private showOffer(node: Node, offer: GoodsRow): void {
    const { term, buy } = fieldsOf(node, priceRow);
    term.text = expireText(D.itemList[offer.goods_reward] ?? {});
    // The price depends on the skin as well as on the offer, which is why `dressId` must be set
    // before the rows are built.
    showPrice(buy, offer, { price: offerPrice(offer, D.itemDress[this.dressId]) });
    UIEventListener.Get(buy).Click(() => this.onBtnBuy(offer));
  }

  private onBtnBuy({ goods_id, currency }: GoodsRow): void {
    const isFromActivity = currency === activity;
    if (isFromActivity) {
      // Instead of a price, such an offer has a text that says where the player can get the skin.
      const { words } = offerPrice(D.shopGoods[goods_id]!, D.itemDress[this.dressId]);
      hub.UiToast.showToast(words);
      return;
    }

    const shopEntry = hub.shopManager.allShopData[ShopType.Makeup]?.[goods_id];
    // The shop's list may not have loaded, in which case `bonusOf` receives undefined. The result
    // isn't awaited here, because `on_bought` and `closeIfOpen` react to the outcome.
    void hub.shopManager.buy(goods_id, { activity: bonusOf(shopEntry) });
  }

  /**
   * Called after a reconnect, and if the response to a purchase was lost. Closes this window, because the skin may
   * already have been bought. The window below fetches the player's skins again.
   */
  @listen_method([EventName.on_sys_login, EventName.on_outcome_unknown])
  closeIfOpen(): void {
    if (this.node.active) this.hide();
  }

  @listen_method(EventName.on_bought)
  on_bought({ goods }: Sale): void {
    // `offers` keeps its rows after the window is hidden, hence the check of `active`. A purchase
    // of goods that aren't listed here leaves the window open.
    if (this.node.active && this.offers.some(({ goods_id }) => goods.includes(goods_id))) this.hide();
  }
}
