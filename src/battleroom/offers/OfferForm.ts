import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { Component } from '../../engine/Component.ts';
import type { Node } from '../../engine/Node.ts';
import type { Sale } from '../../services/shop/shopTypes.ts';
import { UiFrmBase } from '../../ui/forms/UiFrmBase.ts';
import type { Element } from '../../ui/kit/layout.ts';
import type { BtnBuyComp } from '../../ui/shop/BtnBuyComp.ts';
import { type Goods, ITEMS_CHANGED } from '../model/RoleData.ts';

/** A window that sells goods of the battle rooms, or shows what the player has of them. */
export class OfferForm extends UiFrmBase {
  private readonly goods = new Set<number>();
  /** A purchase has begun, and nothing is known of its end. */
  protected isOrdering = false;

  override init(node: Node): void {
    super.init(node);
    this.whenGone(
      eventMananger.AddListener(EventName.on_bought, this.hearSale, this),
      eventMananger.AddListener(EventName.on_deal_hallmsg, this.hearItems, this),
    );
  }

  override onPlayHideEnd(): void {
    this.goods.clear();
    this.isOrdering = false;
  }

  /** The button sells these goods from now on. */
  protected sell(button: BtnBuyComp, goodsid: number): void {
    this.goods.add(goodsid);
    const order = (isOpen: boolean) => {
      this.isOrdering = isOpen;
      return true;
    };
    button.setData({
      goodsid,
      zen_ving_id: goodsid,
      btnStr: '购买',
      checkFunc: () => order(true),
      errorCallBack: () => order(false),
    });
    button.setTips('');
  }

  /** Something of it has been delivered. */
  protected bought(): void {
    this.hide();
  }

  /** The player has got items, or used them up. */
  protected itemsChanged(_goods: readonly Goods[]): void {}

  private hearSale({ goods }: Sale): void {
    if (this.isRunning && goods.some((id) => this.goods.has(id))) this.bought();
  }

  private hearItems(id: number, { goods_list = [] }: { goods_list?: Goods[] }): void {
    if (this.isRunning && id === ITEMS_CHANGED) this.itemsChanged(goods_list);
  }
}

/** The base of such a window with this layout. */
export function offerOf<Binds>(_layout: Element<any, Binds>): new () => OfferForm & Omit<Binds, keyof Component> {
  return OfferForm as never;
}
