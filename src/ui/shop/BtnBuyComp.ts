import { D } from '../../core/config/D.ts';
import { costsItem, ShopCurrency } from '../../core/constants/shopGoods.ts';
import { canShare } from '../../core/tools/shareFor.ts';
import { Component } from '../../engine/Component.ts';
import type { Node } from '../../engine/Node.ts';
import { registerClass } from '../../engine/registry.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { hub } from '../../hub.ts';
import type { BuyOptions } from '../../services/shop/Buying.ts';
import type { PurchaseReply } from '../../services/shop/shopTypes.ts';
import { UIEventListener } from '../click/UIEventListener.ts';
import { plateTextStyle } from '../kit/elements/buttons.ts';
import type { PlateColor } from '../kit/palette.ts';
import { buttonPlate } from '../kit/skins/buttons.ts';
import type { GoodsRow } from './goods.ts';
import { colorOfPrice, priceOf } from './price.ts';

declare module '../kit/layout.ts' {
  interface Kinds {
    BtnBuyComp: BtnBuyComp;
  }
}

/**
 * What a button sells, and the callbacks of the window that contains the button. The inherited fields are passed to the
 * purchase.
 */
export interface ForSale extends Omit<BuyOptions, 'activity' | 'advert' | 'count' | 'isAgreed' | 'isWanted'> {
  goodsid: number;
  /** Text after the price; "购买" by default. */
  btnStr?: string;
  /** Text before the price. */
  before?: string;
  /** Texts for goods without a price, by currency. They replace the usual ones, such as "免费获取". */
  offerTexts?: Readonly<Record<number, string | undefined>>;
  /** Whether prices in real money are written as "￥6" instead of "6元". */
  hasYuanSign?: boolean;
  /** The price before a discount. By default, it is the one in the goods' row. */
  dash_price?: number;
  /** Called before every purchase. Returning false prevents it. */
  checkFunc?: () => boolean;
  successCallBack?: (reply: PurchaseReply) => void;
  errorCallBack?: (reply: PurchaseReply) => void;
  /** Id and type of the activity that sells the goods. */
  act_id?: number;
  act_type?: number;
  /** Where the advertisement is offered: a value of `AdSceneType`. */
  adSceneType?: number;
}

/** How the player can get goods that have no price, and the parts of the button that show it. */
interface Offer {
  node: Node | null;
  text: Label | null;
  words: string;
}

interface PriceParts {
  node: Node | null;
  icon: Sprite | null;
  text: Label | null;
}

/**
 * Makes a button sell goods: `button.setData({ goodsid })`. It shows the price, or how else the player can get the
 * goods, and a tap buys them.
 */
@registerClass('BtnBuyComp')
export class BtnBuyComp extends Component {
  currParam: ForSale | null = null;
  private cachedParts: ReturnType<typeof findParts> | null = null;

  get zenvingID(): number {
    return this.currParam?.zen_ving_id ?? 0;
  }

  private get parts() {
    this.cachedParts ??= findParts(this.node);
    return this.cachedParts;
  }

  override start(): void {
    UIEventListener.Get(this.node).Click(() => {
      if (this.currParam) void this.onClick_Buy(this.currParam.goodsid);
    });
  }

  /** Shows what the button sells. If the goods aren't available, the button is invisible. */
  setData(param: ForSale): void {
    this.bindUI();
    this.currParam = param;

    const goods = D.shopGoods[param.goodsid];
    if (!goods) return;

    const { currency, goods_info = '' } = goods;
    this.setColor(requiresImpossibleSharing(param) ? 'off' : colorOfPrice(currency));

    // Goods without a price are earned by watching an advertisement or inviting friends, or are free.
    const { back, offers } = this.parts;
    const offerWithoutPrice = offers[currency];
    const hasPrice = currency === ShopCurrency.money || costsItem(currency);
    if (!offerWithoutPrice && !hasPrice) return;

    if (back) back.node.active = true;
    this.setTips(goods_info);
    if (offerWithoutPrice) showOffer(offerWithoutPrice, param.offerTexts?.[currency]);
    else this.showCost(goods, param);
  }

  /** Shows the price of the goods, and the price before a discount. */
  private showCost(goods: GoodsRow, param: ForSale): void {
    const { cost, orig: oldPriceParts, now: priceParts } = this.parts;
    const { before: textBefore = '', btnStr: textAfter = '购买', hasYuanSign = false } = param;
    const { dash_price: oldPrice = goods.dash_price ?? 0 } = param;
    const price = param.price || goods.goods_price;

    const { icon } = priceOf(goods);
    const usesYuanSign = hasYuanSign && goods.currency === ShopCurrency.money;
    const format = (amount: number) =>
      usesYuanSign ? `￥${amount / 100}` : priceOf({ ...goods, goods_price: amount }).words;

    if (cost) cost.active = true;
    showPrice(priceParts, price, textBefore + format(price) + textAfter, icon);
    showPrice(oldPriceParts, oldPrice, `原价:${format(oldPrice)}`, icon);
  }

  bindUI(): void {
    this.initData();
  }

  /** Hides all parts of the button, so that goods that aren't available don't leave an empty button. */
  initData(): void {
    const { back, cost, orig, now, offers } = this.parts;
    if (back) back.node.active = false;
    if (cost) cost.active = false;
    for (const { node, text } of [orig, now, ...Object.values(offers)]) {
      if (node) node.active = false;
      if (text) text.text = '';
    }

    this.setTips('');
  }

  /** Shows a short text above the button. If it is empty, there is none. */
  setTips(text: string): void {
    const { tips, tipText } = this.parts;
    if (tipText) tipText.text = text;
    if (!tips) return;

    tips.active = !!text;
    if (tipText) transformOf(tips).width = transformOf(tipText.node).width + 26;
  }

  /**
   * Buys the goods. Afterwards, it calls the callbacks that were set when the purchase started, even if the button
   * sells other goods by then.
   */
  async onClick_Buy(goodsId: number): Promise<void> {
    const param = this.currParam;
    const currency = D.shopGoods[goodsId]?.currency;
    const isOnlyInActivity = currency === ShopCurrency.activity;
    const lacksInvitation = currency === ShopCurrency.share && !param?.share;
    if (currency === undefined || isOnlyInActivity || lacksInvitation) return;

    const isPrevented = param?.checkFunc?.() === false;
    if (isPrevented) return;

    if (param && requiresImpossibleSharing(param)) {
      hub.UiToast.showToast('当前平台暂不支持分享');
      return;
    }

    const { act_id = 0, act_type = 0, adSceneType, successCallBack, errorCallBack, ...options } = param ?? {};
    const { is: outcome, reply } = await hub.shopManager.buy(goodsId, {
      ...options,
      zen_ving_id: this.zenvingID,
      activity: { act_id, act_type },
      advert: { scene: adSceneType, owner: this },
    });

    // Without a response, there is no result to report here. The result of a payment arrives in a push message instead.
    if (!reply) return;

    if (outcome === 'bought') successCallBack?.(reply);
    else errorCallBack?.(reply);
  }

  /** Gives the button another color than that of its currency, until `setData` is called again. */
  setColor(color: PlateColor): void {
    const { back, orig, now, offers } = this.parts;
    if (back) back.picture = buttonPlate(color, transformOf(back.node).height);

    // The texts keep their size and font.
    for (const { text } of [orig, now, ...Object.values(offers)]) {
      text?.assign({ ...plateTextStyle(color, text.fontSize), font: text.font });
    }

    // On a gray button, the icons and the line through the old price are gray, too.
    for (const sprite of [now.icon, orig.icon, orig.text?.node.child('line')?.component(Sprite)]) {
      sprite?.assign({ grey: color === 'off' });
    }
  }
}

/** Whether the goods are earned by inviting friends, which the player can't do on this platform. */
function requiresImpossibleSharing({ goodsid, share }: ForSale): boolean {
  const isEarnedBySharing = D.shopGoods[goodsid]?.currency === ShopCurrency.share;
  return isEarnedBySharing && !!share && !canShare(share);
}

/** Finds the parts that the layout has. Each of them may be missing. */
function findParts(button: Node) {
  const back = button.child('bg');
  const tips = back?.child('tips') ?? null;
  const findText = (node: Node | null | undefined) => node?.child('Label')?.component(Label) ?? null;

  const findPrice = (path: string): PriceParts => {
    const node = back?.find(path) ?? null;
    return { node, icon: node?.child('icon')?.component(Sprite) ?? null, text: findText(node) };
  };

  const findOffer = (name: string, words: string): Offer => {
    const node = back?.child(name) ?? null;
    return { node, text: findText(node), words };
  };

  return {
    back: back?.component(Sprite) ?? null,
    tips,
    tipText: findText(tips),
    cost: back?.child('cost') ?? null,
    orig: findPrice('cost/Node/orig'),
    now: findPrice('cost/Node/now'),
    offers: {
      [ShopCurrency.ad]: findOffer('ad', '广告获取'),
      [ShopCurrency.share]: findOffer('share', '分享获取'),
      [ShopCurrency.free]: findOffer('free', '免费获取'),
    } as Record<number, Offer>,
  };
}

function showOffer({ node, text, words }: Offer, otherWords = words): void {
  if (node) node.active = true;
  if (text) text.text = otherWords;
}

/** Shows a price on the buy button. Amounts of 0 or less are hidden, because they stand for a missing price. */
function showPrice({ node, icon, text }: PriceParts, amount: number, words: string, iconUrl?: string): void {
  if (node) node.active = amount > 0;
  if (icon) {
    icon.node.active = !!iconUrl;
    void hub.util_ui.setStatic(icon, { url: iconUrl }, null);
  }
  if (!text) return;

  text.text = words;
  // Only the price before a discount is crossed out.
  const strikeLine = text.node.child('line');
  if (strikeLine) transformOf(strikeLine).width = transformOf(text.node).width + 6;
}
