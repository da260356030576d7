import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { onPush } from '../../core/wire/pushes.ts';
import type { Node } from '../../engine/Node.ts';
import type { Sale } from '../../services/shop/shopTypes.ts';
import { UiFrmBase } from '../../ui/forms/UiFrmBase.ts';
import { baseWithFields } from '../../ui/kit/layout.ts';
import type { BtnBuyComp } from '../../ui/shop/BtnBuyComp.ts';
import type { Goods } from '../model/RoleData.ts';

/** Base class of windows that sell goods of the battle rooms, or show which of them the player has. */
class OfferForm extends UiFrmBase {
  private readonly goods = new Set<number>();
  /** True from the start of a purchase until it fails or the window closes. */
  protected isOrdering = false;

  override init(node: Node): void {
    super.init(node);
    this.stopOnDestroy(
      eventMananger.AddListener(EventName.on_bought, this.onSale, this),
      onPush(Hall.battleItemsChanged, ({ goods_list = [] }) => {
        if (this.isRunning) this.onItemsChanged(goods_list);
      }),
    );
  }

  override onPlayHideEnd(): void {
    this.goods.clear();
    this.isOrdering = false;
  }

  /** Makes the button sell these goods. */
  protected bindGoods(button: BtnBuyComp, goodsid: number): void {
    this.goods.add(goodsid);
    button.setData({
      goodsid,
      zen_ving_id: goodsid,
      btnStr: '购买',
      checkFunc: () => {
        this.isOrdering = true;
        return true;
      },
      errorCallBack: () => {
        this.isOrdering = false;
      },
    });
    button.setTips('');
  }

  /** Called when goods that this window sells have been delivered. */
  protected onBought(): void {
    this.hide();
  }

  /** Called with the items whose number has changed, or with an empty list when all items have been loaded again. */
  protected onItemsChanged(_goods: readonly Goods[]): void {}

  private onSale({ goods }: Sale): void {
    if (this.isRunning && goods.some((id) => this.goods.has(id))) this.onBought();
  }
}

/** Returns the base class for an offer window with this layout. */
export const offerFormOf = baseWithFields(OfferForm);
