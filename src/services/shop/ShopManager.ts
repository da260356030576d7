import { ManagerHelper } from '../../core/cache/ManagerHelper.ts';
import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import { report } from '../../core/events/report.ts';
import { formatItemNum } from '../../core/tools/numbers.ts';
import { watchAd } from '../../core/tools/watchAd.ts';
import { env } from '../../engine/env.ts';
import { hub } from '../../hub.ts';
import { AdSceneType } from '../../net/adverts/AdSceneType.ts';
import { ask } from '../../net/ask.ts';
import { request } from '../../net/request.ts';
import type { GoodsRow } from '../../ui/shop/goods.ts';
import { AwaitedTopUp } from '../pay/AwaitedTopUp.ts';
import { iosPay } from '../pay/customerService.ts';
import { COINS } from '../player/items.ts';
import { me } from '../player/me.ts';
import { doneWithoutError } from '../shared/replies.ts';
import type { ActivityBonus } from './bestTopUp.ts';
import { clearUpPurchases } from './purchase.ts';
import type { PurchaseRequest } from './shopService.ts';
import type { Bought, ShopEntry, ShopList } from './shopTypes.ts';

declare module '../../hub.ts' {
  interface Hub {
    shopManager: ShopManager;
  }
}

type OnBought = ((reply: Bought) => void) | null;

/** What the player is asked to pay in, by currency. */
const PRICE_ICONS: Record<number, string | undefined> = {
  [ShopCurrency.diamond]: 'shop_res://icon/ico_coin2',
  [ShopCurrency.coin]: 'shop_res://icon/ico_coin1',
};

/** Keeps the shops' lists, and buys everything in the way that its currency asks for. */
export class ShopManager extends ManagerHelper {
  /** By shop, then by goods id. */
  allShopData: Record<number, Record<number, ShopEntry> | undefined> = {};
  /** For the diamonds that a purchase lacks. */
  private readonly topUp = new AwaitedTopUp('shop');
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

  /** `onBought` runs when the goods are there; for money only the push tells of that. */
  buyGood(goodsId: number, onBought: OnBought = null, more: object = {}, advert: number = AdSceneType.ad_9): void {
    const goods = D.shopGoods[goodsId];
    if (!goods) return;
    const wish = { ...more, goods_id: goodsId };
    const ways: Record<number, () => void> = {
      [ShopCurrency.free]: () => void this.buy(wish, onBought),
      [ShopCurrency.diamond]: () => this.buyWithDiamonds(wish, onBought),
      [ShopCurrency.coin]: () => this.buyWithCoins(goods, wish, onBought),
      [ShopCurrency.ad]: () => this.buyWithAdvert(wish, onBought, advert),
      [ShopCurrency.money]: () => buyWithMoney(goods, wish),
    };
    const { currency, goods_price } = goods;
    if (currency === ShopCurrency.ad && hub.liveHelper.isLiveing) {
      hub.UiToast.showToast('直播期间已为您跳过广告');
      this.getADReward(wish, onBought);
      return;
    }
    ways[currency]?.();
    const properties = { paygoods_id: goodsId, cost_item_id: currency, cost_item_num: goods_price };
    report('c_shop_buy', properties);
  }

  private async buy(wish: PurchaseRequest, onBought: OnBought): Promise<void> {
    const reply = await hub.shopService.buyItem(wish);
    if (reply) onBought?.(reply);
  }

  private buyWithDiamonds(wish: PurchaseRequest, onBought: OnBought): void {
    const spend = () => void this.buy(wish, onBought);
    const topUp = (goods: GoodsRow, { act_id, act_type }: ActivityBonus) => {
      this.topUp.order(goods, { act_id, act_type });
      this.setPayCallback(spend);
    };
    hub.PropHelper.DiamondBuy(wish.goods_id, topUp, spend);
  }

  private buyWithCoins({ goods_price, goods_name }: GoodsRow, wish: PurchaseRequest, onBought: OnBought): void {
    if (me().gold_bean < goods_price) {
      return void hub.UiToast.showToast(env.os === 'ios' ? '金币不足' : '金币不足，请充值');
    }
    const price = `<color=#C8AE76>${formatItemNum(COINS, goods_price)}金币</c>`;
    const message = `是否消耗${price}兑换<color=#94B668>${goods_name}</c>？`;
    ask({ message, ok: '确定', cancel: '取消' }, () => {
      // The reward is shown here, so the server needn't.
      void this.buy({ ...wish, window_flag: 0 }, (reply) => {
        hub.UiPropRewards.showProp({ props: reply.reward });
        onBought?.(reply);
      });
    });
  }

  private buyWithAdvert(wish: PurchaseRequest, onBought: OnBought, advert: number): void {
    watchAd(advert, () => this.getADReward(wish, onBought), { skipped: '您已跳过广告，无法获得' });
  }

  getADReward(wish: PurchaseRequest, onBought: OnBought): void {
    void this.buy(wish, onBought);
  }

  readonly iosPay = iosPay;

  // ---- after a top-up

  /** Runs once, when the top-up that was ordered last is there. */
  setPayCallback(action: (() => void) | null): void {
    this.topUp.follow(action);
  }

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: object): void {
    const goOn = this.topUp.paid(id, message);
    if (!goOn) return;
    hub.UiWaiting.hideWaiting();
    hub.UiToast.showToast('购买成功');
    goOn();
  }

  @listen_method(EventName.on_sys_login)
  on_sys_login(): void {
    this._show_shop_redpoint = true;
    clearUpPurchases();
  }

  override on_account_change(): void {
    super.on_account_change();
    this.topUp.forget();
    this.allShopData = {};
  }
}

function buyWithMoney(goods: GoodsRow, { act_id = 0, act_type = 0 }: PurchaseRequest): void {
  hub.shopPayHelper.callPay({ ...orderOf(goods), act_id, act_type, param: { type: 'diamondItem', act_id } });
}

const orderOf = ({ goods_id, goods_price }: GoodsRow) => ({ goods_id, other_data: { real_price: goods_price } });
