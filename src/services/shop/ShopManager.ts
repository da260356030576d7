import { ManagerHelper } from '../../core/cache/ManagerHelper.ts';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { report } from '../../core/events/report.ts';
import type { ShopEntry } from '../../core/wire/hall/shop.ts';
import { hub } from '../../hub.ts';
import { AdSceneType } from '../../net/adverts/AdSceneType.ts';
import { request } from '../../net/request.ts';
import type { GoodsRow } from '../../ui/shop/goods.ts';
import { iosPay } from '../pay/customerService.ts';
import { doneWithoutError } from '../shared/replies.ts';
import { Buying, type BuyOptions, type Purchase } from './Buying.ts';
import type { PurchaseRequest } from './shopService.ts';
import type { Bought, ShopList } from './shopTypes.ts';

declare module '../../hub.ts' {
  interface Hub {
    shopManager: ShopManager;
  }
}

/** Gets no reply when the server bought after a top-up. */
type OnBought = ((reply?: Bought) => void) | null;

/** What the player is asked to pay in, by currency. */
const PRICE_ICONS: Record<number, string | undefined> = {
  [ShopCurrency.diamond]: 'shop_res://icon/ico_coin2',
  [ShopCurrency.coin]: 'shop_res://icon/ico_coin1',
};

/** Keeps the shops' lists, and sells. */
export class ShopManager extends ManagerHelper {
  /** By shop, then by goods id. */
  allShopData: Record<number, Record<number, ShopEntry> | undefined> = {};
  private readonly buying = new Buying();
  private _show_shop_redpoint = true;

  get show_shop_redpoint(): boolean {
    return this._show_shop_redpoint && onOffManager.getOnff('hall_specialshop');
  }

  set show_shop_redpoint(on: boolean) {
    this._show_shop_redpoint = on;
  }

  /** Null without a word when there is none. */
  async getShopList(shop_id: number): Promise<ShopList | null> {
    const reply = doneWithoutError(await request(119001, { shop_id }));
    if (!reply) return null;
    this.allShopData[shop_id] = Object.fromEntries(reply.goods_list.map((entry) => [entry.goods_id, entry]));
    return reply;
  }

  getShowPrice(goodsId: number): { iconUrl: string; num: number } | undefined {
    const goods = D.shopGoods[goodsId];
    const iconUrl = goods && PRICE_ICONS[goods.currency];
    return iconUrl ? { iconUrl, num: goods.goods_price } : undefined;
  }

  // ---- buying

  /** The way to buy anything, for every window and button. */
  async buy(goodsId: number, options?: BuyOptions): Promise<Purchase> {
    const purchase = await this.buying.buy(goodsId, options);
    if (purchase.is === 'bought') eventMananger.sendEvent(EventName.on_bought);
    return purchase;
  }

  /** As `buy`; `onBought` runs when the goods are there. What is paid with money only the push tells of. */
  buyGood(goodsId: number, onBought: OnBought = null, more: object = {}, scene: number = AdSceneType.ad_9): void {
    const goods = D.shopGoods[goodsId];
    if (!goods) return;
    void this.buyFor(goods, onBought, more, scene);
    const { currency, goods_price } = goods;
    if (currency === ShopCurrency.ad && hub.liveHelper.isLiveing) return;
    report('c_shop_buy', { paygoods_id: goodsId, cost_item_id: currency, cost_item_num: goods_price });
  }

  private async buyFor(
    { goods_id, currency }: GoodsRow,
    onBought: OnBought,
    more: Partial<PurchaseRequest>,
    scene: number,
  ): Promise<void> {
    const { act_id = 0, act_type = 0, window_flag, ...rest } = more;
    const isCoins = currency === ShopCurrency.coin;
    const { is, reply } = await this.buy(goods_id, {
      ...rest,
      activity: { act_id, act_type },
      // For coins the reward is shown here, so the server needn't.
      window_flag: isCoins || window_flag !== undefined ? 0 : 1,
      payparam: currency === ShopCurrency.money ? { type: 'diamondItem', act_id } : undefined,
      advert: { scene, skipped: '您已跳过广告，无法获得' },
    });
    if (is !== 'bought' || currency === ShopCurrency.money) return;
    if (isCoins) hub.UiPropRewards.showProp({ props: reply!.reward });
    onBought?.(reply);
  }

  readonly iosPay = iosPay;

  // ---- what the hall tells

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: object): void {
    this.buying.paid(id, message);
  }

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
