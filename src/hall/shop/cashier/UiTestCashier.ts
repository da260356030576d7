import { D } from '../../../core/config/D.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { Api } from '../../../core/wire/httpCalls.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { callApi } from '../../../net/http/callApi.ts';
import { readJsonText } from '../../../services/shared/jsonText.ts';
import type { Sale } from '../../../services/shop/shopTypes.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { image, text } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../../ui/kit/elements/closeOnTap.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { badge } from '../../../ui/kit/elements/marks.ts';
import { row } from '../../../ui/kit/elements/rows.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../ui/kit/palette.ts';

const layout = dialog(
  { size: [640, 396], title: '测试收银台', staysOpen: true },
  {
    notice: badge('仅用于开发和测试，不会真实扣款', 'red', { at: [0, 90], size: [380, 38] }),
    goods: card(
      { at: [0, -4], size: [540, 116] },
      {
        'icon@Sprite': image(null, { at: [-208, 0], size: [84, 84] }),
        'lbname@Label': text('', { at: [-146, 22], anchor: [0, 0.5], align: 'left', fontSize: 28, weight: 700 }),
        'order@Label': text('', { at: [-146, -24], anchor: [0, 0.5], align: 'left', color: INK.second }),
        'price@Label': text('', { at: [244, 22], anchor: [1, 0.5], fontSize: 32, weight: 700, color: INK.warning }),
      },
    ),
    buttons: row(
      { at: [0, -124], gap: 28 },
      {
        'btn_cancel@': closeOnTap(btn('取消', { color: 'jade', size: [200, 68] })),
        'btn_pay@': btn('支付', { size: [200, 68] }),
      },
    ),
  },
);

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiTestCashier: UiTestCashier;
  }
}

const RESULT_UNKNOWN = '网络异常，支付结果未知';

/** Stand-in for a payment provider: no money is paid, but the server delivers the goods. */
@window('hall_cashier://UiTestCashier', layout)
export class UiTestCashier extends formOf(layout) {
  private goodsId = 0;
  private orderId = '';
  private onCancelled: (() => void) | undefined;
  /** True if the response to a payment was lost, so that the order may have been paid. */
  private mayBePaid = false;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_max;
    UIEventListener.Get(this.btn_cancel).Click(() => this.cancel());
    UIEventListener.Get(this.btn_pay).Click(() => void this.pay());
  }

  /** `data` is the order information that the server issues for the payment provider, as JSON. */
  override reload(goodsId: number, data: string, onCancelled?: () => void): void {
    this.goodsId = goodsId;
    this.orderId = readJsonText(data)?.order_id ?? '';
    this.onCancelled = onCancelled;
    this.mayBePaid = false;

    const goods = D.shopGoods[goodsId];
    this.lbname.text = goods?.goods_name ?? '';
    this.price.text = `${(goods?.goods_price ?? 0) / 100}元`;
    this.order.text = `订单 ${this.orderId.slice(0, 8)}`;
    void this.showIcon(goods?.goods_icon || 'art://item-gift');
  }

  private async showIcon(address: string): Promise<void> {
    this.icon.picture = null;
    const isCurrent = this.trackOpening();
    const picture = await hub.assetHelper.load_remote_img(address, { ext: '.png' }, this.icon.node).catch(() => null);
    if (picture && isCurrent()) this.icon.picture = picture;
  }

  /** Pays for the order. The goods arrive in a separate server push. */
  async pay(): Promise<void> {
    const isCurrent = this.trackOpening();
    const hideWaiting = hub.UiWaiting.showWaiting('支付中...');
    const response = await markOrderPaid(this.orderId);
    hideWaiting();

    const isResultKnown = !!response;
    if (!isResultKnown) {
      // This stays so if a second attempt is refused, because the first one may have been paid.
      if (isCurrent()) this.mayBePaid = true;
      hub.UiToast.showToast(RESULT_UNKNOWN);
      return;
    }

    const isPaid = response.status === 0;
    if (!isPaid) {
      hub.UiToast.showToast(response.msg || '支付失败，请重试');
      return;
    }

    if (isCurrent()) this.hide();
  }

  /** Closes the window when the goods arrive, even if the response to the payment was lost. */
  @listen_method(EventName.on_bought)
  on_bought({ goods }: Sale): void {
    if (this.node.active && goods.includes(this.goodsId)) this.hide();
  }

  private cancel(): void {
    this.hide();
    if (!this.mayBePaid) this.onCancelled?.();
    hub.UiToast.showToast(this.mayBePaid ? RESULT_UNKNOWN : '支付已取消');
  }
}

/** Reports the order as paid, in place of a payment provider, so that the server delivers the goods. */
export const markOrderPaid = (order_id: string) => callApi(Api.payOrder, { order_id });
