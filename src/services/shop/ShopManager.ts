import { ManagerHelper } from '../../core/cache/ManagerHelper.ts';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { successOrNull } from '../../core/tools/replies.ts';
import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { isPush } from '../../core/wire/pushes.ts';
import { registerPictures } from '../../engine/assets/pictures.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { iosPay } from '../pay/customerService.ts';
import { MONEY_GOODS } from '../pay/order.ts';
import { readJsonText } from '../shared/jsonText.ts';
import { Buying, type BuyOptions, type Purchase } from './Buying.ts';
import type { Sale, ShopList } from './shopTypes.ts';

declare module '../../hub.ts' {
  interface Hub {
    shopManager: ShopManager;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    on_bought: [sale: Sale];
  }
}

registerPictures({
  'shop_res://icon/ico_coin1': 'art://item-coin',
  'shop_res://icon/ico_coin2': 'art://item-diamond',
});
/** Icon of the price, by currency. */
const PRICE_ICONS: Record<number, string | undefined> = {
  [ShopCurrency.diamond]: 'shop_res://icon/ico_coin2',
  [ShopCurrency.coin]: 'shop_res://icon/ico_coin1',
};

/** Keeps the goods lists of the shops, and sells goods. */
export class ShopManager extends ManagerHelper {
  /** The goods of the shops that have been fetched, by shop id and then by goods id. */
  allShopData: Record<number, Record<number, ShopEntry> | undefined> = {};
  private readonly buying = new Buying();
  private _show_shop_redpoint = true;

  get show_shop_redpoint(): boolean {
    return this._show_shop_redpoint && onOffManager.getOnff('hall_specialshop');
  }

  set show_shop_redpoint(isVisible: boolean) {
    this._show_shop_redpoint = isVisible;
  }

  /** Fetches the goods of a shop. Returns null if the request failed, without showing an error. */
  async getShopList(shop_id: number): Promise<ShopList | null> {
    const reply = successOrNull(await request(Hall.getShopGoods, { shop_id }));
    if (!reply) return null;

    this.allShopData[shop_id] = Object.fromEntries(reply.goods_list.map((entry) => [entry.goods_id, entry]));
    return reply;
  }

  /**
   * Returns the price and its icon for goods that cost coins or diamonds, otherwise undefined. Unused so far; for
   * windows without a `BtnBuyComp`.
   */
  getShowPrice(goodsId: number): { iconUrl: string; num: number } | undefined {
    const goods = D.shopGoods[goodsId];
    const iconUrl = goods && PRICE_ICONS[goods.currency];
    return iconUrl ? { iconUrl, num: goods.goods_price } : undefined;
  }

  // ---- buying

  /** Buys goods, whatever their currency. Every window and button uses this method. */
  async buy(goodsId: number, options: BuyOptions = {}): Promise<Purchase> {
    const purchase = await this.buying.buy(goodsId, options);
    const { is, reply } = purchase;
    const { act_id = 0 } = options.activity ?? {};
    if (is === 'bought' && reply) announceSale({ goods: [goodsId], act_id, reward: reply.reward });
    return purchase;
  }

  /** Every payment is reported by this push message, no matter where or when it was ordered. */
  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: unknown): void {
    if (!isPush(Hall.purchaseDelivered, id, message)) return;

    const { goods_id, reward = [] } = message;
    const { act_id = 0, new_target_id: targetGoods, type, mark } = readJsonText(message.other_data) ?? {};
    hub.UiToast.showToast('购买成功');

    // If the player has topped up diamonds for other goods, the server has bought these, too.
    const goods = targetGoods ? [goods_id, targetGoods] : [goods_id];

    // If the player has only topped up diamonds, the activity hasn't sold its goods yet, so the sale isn't reported to
    // it. Some platforms send a `new_target_id` of 0 with every payment, so the type has to be checked, too.
    const isOnlyTopUp = targetGoods === 0 && type !== MONEY_GOODS;
    const sellingActivity = isOnlyTopUp ? 0 : act_id;
    announceSale({ goods, act_id: sellingActivity, reward, mark });
  }

  readonly iosPay = iosPay;

  @listen_method(EventName.on_sys_login)
  on_sys_login(): void {
    this._show_shop_redpoint = true;
  }

  override on_account_change(): void {
    super.on_account_change();
    this.buying.forget();
    this.allShopData = {};
  }
}

const announceSale = (sale: Sale) => eventMananger.sendEvent(EventName.on_bought, sale);
