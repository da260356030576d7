import { D } from '../../core/config/D.ts';
import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import { watchAd } from '../../core/tools/watchAd.ts';
import { Component } from '../../engine/Component.ts';
import type { Node } from '../../engine/Node.ts';
import { named } from '../../engine/registry.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../click/UIEventListener.ts';
import { lettering } from '../kit/elements/buttons.ts';
import type { PlateColor } from '../kit/palette.ts';
import { buttonPlate } from '../kit/skins/buttons.ts';
import type { GoodsRow } from './goods.ts';

declare module '../kit/layout.ts' {
  interface Kinds {
    BtnBuyComp: BtnBuyComp;
  }
}

interface Reply {
  ret: number;
}

/** What a button sells, and what its owner wants to hear. */
export interface Purchase {
  goodsid: number;
  /** Stands behind the price: "购买" unless given. */
  btnStr?: string;
  /** Goods of the battle rooms' shop; the server gets it back. */
  zen_ving_id?: number;
  /** Asked before every purchase. */
  checkFunc?: () => boolean;
  successCallBack?: (reply: any) => void;
  errorCallBack?: (reply: any) => void;
  /** Sent along with a payment. */
  payparam?: object;
  /** The activity that sells. */
  act_id?: number;
  act_type?: number;
  /** 1 unless given: the server shows the reward. */
  window_flag?: number;
  /** Whether diamonds that are topped up buy the goods at once; yes, unless false. */
  autobuy?: boolean;
  /** Of `AdSceneType`. */
  adSceneType?: number;
}

/** Of most advertisements that sell. */
const SHOP_AD = 9;

/** How the look tells the ways to pay apart. */
const PLATES: Record<number, PlateColor> = { [ShopCurrency.diamond]: 'blue', [ShopCurrency.money]: 'gold' };

interface Price {
  node: Node | null;
  icon: Node | null;
  text: Label | null;
}

/**
 * Turns a button into the one that sells: `button.setData({ goodsid })`. It shows the price, or how else the goods
 * can be had, and a tap buys them. A second tap buys again, unless `checkFunc` says no.
 */
@named('BtnBuyComp')
export class BtnBuyComp extends Component {
  currParam: Purchase | null = null;
  private found: ReturnType<typeof partsOf> | null = null;

  get zenvingID(): number {
    return this.currParam?.zen_ving_id ?? 0;
  }

  private get parts() {
    this.found ??= partsOf(this.node);
    return this.found;
  }

  override start(): void {
    UIEventListener.Get(this.node).Click(() => {
      if (this.currParam) this.onClick_Buy(this.currParam.goodsid);
    });
  }

  setData(param: Purchase): void {
    this.bindUI();
    this.currParam = param;
    const goods = D.shopGoods[param.goodsid];
    if (!goods) return;
    const { currency, goods_price, dash_price = 0, goods_info = '' } = goods;
    const { cost, orig, now, offers } = this.parts;
    const offer = offers[currency];
    const isMoney = currency === ShopCurrency.money;
    this.paint(PLATES[currency] ?? 'jade');
    if (offer) {
      this.setTips(goods_info);
      if (offer.node) offer.node.active = true;
      if (offer.text) offer.text.text = offer.words;
    } else if (isMoney || currency === ShopCurrency.diamond) {
      const price = (amount: number) => (isMoney ? `${amount / 100}元` : `${amount}`);
      this.setTips(goods_info);
      if (cost) cost.active = true;
      showPrice(now, goods_price, price(goods_price) + (param.btnStr ?? '购买'), !isMoney);
      showPrice(orig, dash_price, `原价:${price(dash_price)}`, !isMoney);
    }
  }

  bindUI(): void {
    this.initData();
  }

  initData(): void {
    const { cost, orig, now, offers } = this.parts;
    if (cost) cost.active = false;
    for (const price of [orig, now]) showPrice(price, 0, '', false);
    for (const { node, text } of Object.values(offers)) {
      if (node) node.active = false;
      if (text) text.text = '';
    }
    this.setTips('');
  }

  setTips(text: string): void {
    const { tips, tipText } = this.parts;
    if (tipText) tipText.text = text;
    if (!tips) return;
    tips.active = !!text;
    if (tipText) sizeOf(tips).width = sizeOf(tipText.node).width + 26;
  }

  onClick_Buy(goodsId: number): void {
    const goods = D.shopGoods[goodsId];
    if (this.currParam?.checkFunc?.() === false || !goods) return;
    const ways: Record<number, () => unknown> = {
      [ShopCurrency.diamond]: () => this.diamondBuy(goodsId),
      [ShopCurrency.money]: () => this.moneyBuy(goodsId),
      [ShopCurrency.ad]: () => this.adBuy(goodsId),
      [ShopCurrency.free]: () => this.buyItem(goodsId),
    };
    ways[goods.currency]?.();
  }

  /** The owner hears of the purchase that he started, also when the button sells something else by now. */
  async buyItem(goodsId: number, purchase = this.currParam): Promise<void> {
    const { zen_ving_id = 0, act_id = 0, act_type = 0, window_flag = 1 } = purchase ?? {};
    const request = { zen_ving_id, goods_id: goodsId, act_id, act_type };
    const reply: Reply | null = await hub.shopService.buyItem(
      window_flag === 1 ? request : { ...request, window_flag: 0 },
    );
    if (reply?.ret === 1) purchase?.successCallBack?.(reply);
    else if (reply) purchase?.errorCallBack?.(reply);
  }

  moneyBuy(goodsId: number): void {
    const { act_id = 0, act_type = 0, payparam } = this.currParam ?? {};
    const goods = D.shopGoods[goodsId];
    if (goods) hub.shopPayHelper.callPay({ ...orderOf(goods), act_id, act_type, param: { ...payparam } });
  }

  diamondBuy(goodsId: number): void {
    const purchase = this.currParam;
    const { zen_ving_id = 0, act_id = 0, act_type = 0, window_flag = 1, autobuy = true, payparam } = purchase ?? {};
    const request = {
      goods_id: goodsId,
      desc: `购买<color=#94B668>${D.shopGoods[goodsId]?.goods_name ?? ''}</c>`,
      desc2: autobuy ? '充值后将自动购买当前商品，剩余钻石计入余额中' : '',
    };
    // The server buys the goods itself as soon as the diamonds are there.
    const param = { ...payparam, act_id, act_type, window_flag, zen_ving_id, new_target_id: autobuy ? goodsId : 0 };
    hub.PropHelper.DiamondBuy_v2(
      request,
      (topUp, activity) => {
        const order = { ...orderOf(topUp), act_id: activity?.act_id ?? 0, act_type: activity?.act_type ?? 0, param };
        hub.shopPayHelper.callPay(order, 2);
      },
      () => void this.buyItem(goodsId, purchase),
    );
  }

  adBuy(goodsId: number): void {
    const purchase = this.currParam;
    watchAd(purchase?.adSceneType ?? SHOP_AD, () => void this.buyItem(goodsId, purchase), { owner: this });
  }

  private paint(color: PlateColor): void {
    const { back, orig, now, offers } = this.parts;
    if (back) back.picture = buttonPlate(color, sizeOf(back.node).height);
    for (const { text } of [orig, now, ...Object.values(offers)]) {
      text?.assign({ ...lettering(color, text.fontSize), font: text.font });
    }
  }
}

/** What a layout has of the parts; each may be missing. */
function partsOf(button: Node) {
  const back = button.child('bg');
  const text = (node: Node | null | undefined) => node?.child('Label')?.component(Label) ?? null;
  const price = (path: string): Price => {
    const node = back?.find(path) ?? null;
    return { node, icon: node?.child('icon') ?? null, text: text(node) };
  };
  const offer = (name: string, words: string) => {
    const node = back?.child(name) ?? null;
    return { node, text: text(node), words };
  };
  const tips = back?.child('tips') ?? null;
  return {
    back: back?.component(Sprite) ?? null,
    tips,
    tipText: text(tips),
    cost: back?.child('cost') ?? null,
    orig: price('cost/Node/orig'),
    now: price('cost/Node/now'),
    offers: {
      [ShopCurrency.ad]: offer('ad', '广告获取'),
      [ShopCurrency.share]: offer('share', '分享获取'),
      [ShopCurrency.free]: offer('free', '免费获取'),
    } as Record<number, ReturnType<typeof offer>>,
  };
}

/** An amount of 0 is not shown. */
function showPrice({ node, icon, text }: Price, amount: number, words: string, withIcon: boolean): void {
  if (node) node.active = amount !== 0;
  if (icon) icon.active = withIcon;
  if (!text) return;
  text.text = words;
  const through = text.node.child('line');
  if (through) sizeOf(through).width = sizeOf(text.node).width + 6;
}

function orderOf({ goods_id, goods_price }: GoodsRow) {
  return { goods_id, other_data: { real_price: goods_price } };
}
