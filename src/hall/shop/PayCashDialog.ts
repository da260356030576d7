/*
 * Asks how to pay for one item and reports the answer through callbacks. Opening the window fills
 * in the texts, hides both payment buttons and asks the native app which methods it supports. Its
 * answer then reveals the matching buttons, or a notice if there are none. Either way out hides
 * the window before the caller's callback runs.
 */
import { D } from '../../core/config/D.ts';
import { hub } from '../../hub.ts';
import { ChannelPayType } from '../../services/pay/order.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { text } from '../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../ui/kit/elements/buttons.ts';
import { dialog } from '../../ui/kit/elements/dialog.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { INK } from '../../ui/kit/palette.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    PayCashDialog: PayCashDialog;
  }
}

type MethodCallback = (payType: ChannelPayType) => void;

const layout = dialog(
  { size: [640, 420], title: '选择支付方式' },
  {
    'txtName@Label': text('', { at: [0, 84], size: [560, 36], fit: 'shrink', fontSize: 26, weight: 700 }),
    'txtPrice@Label': text('', { at: [0, 36], fontSize: 26, color: INK.warning, weight: 700 }),
    ways: autoLayout(
      { at: [0, -96], layout: { spacingX: 28 } },
      {
        'btn_wechat@': btn('微信支付', { color: 'jade', size: [230, 76], fontSize: 32 }),
        'btn_ali@': btn('支付宝', { color: 'blue', size: [230, 76], fontSize: 32 }),
      },
    ),
    'noMethods@': text('当前设备没有可用的支付方式', { at: [0, -96], color: INK.second, hidden: true }),
    'btnClose@': closeBtn(),
  },
);

/** Lets the player choose a payment method. */
@window('hall_shop://PayCashDialog', layout)
export class PayCashDialog extends formOf(layout) {
  /** `onCancelled` is called if the player closes the window without choosing a method. */
  override reload(onChosen: MethodCallback, goodsId: number, price: number, onCancelled?: () => void): void {
    this.txtName.text = `商品：${D.shopGoods[goodsId]?.goods_name ?? ''}`;
    // `price` counts hundredths of a yuan, so 1250 is shown as 12.5元.
    this.txtPrice.text = `价格：${price / 100}元`;

    const choose = (method: ChannelPayType) => {
      this.hide();
      onChosen(method);
    };
    UIEventListener.Get(this.btn_wechat).Click(() => choose(ChannelPayType.WECHAT));
    UIEventListener.Get(this.btn_ali).Click(() => choose(ChannelPayType.ALIPAY));
    UIEventListener.Get(this.btnClose).Click(() => {
      this.hide();
      onCancelled?.();
    }, AudioName.btnclose);

    // The buttons stay hidden until it is known which methods are supported.
    this.btn_wechat.active = false;
    this.btn_ali.active = false;
    this.noMethods.active = false;
    void this.showMethods();
  }

  private async showMethods(): Promise<void> {
    // Taken before the wait, so that a late answer for an earlier opening can't change the buttons
    // of the current one.
    const isCurrent = this.trackOpening();
    const { code, payList } = await hub.GSdkHelper.getPaymentList();
    if (!isCurrent()) return;

    // The native app may send `payList` as an array or as text, such as "2,3".
    const isSuccess = `${code}` === '0';
    // An array such as [2, 3] becomes "2,3" here, so both forms are read alike. A failed request
    // or a missing list gives an empty text, and thus no methods.
    const listText = isSuccess ? String(payList ?? '') : '';
    // Whole numbers are matched, so that "12" doesn't count as method 2. Without any digits,
    // `match` returns null, hence the empty list.
    const supportedMethods: string[] = listText.match(/\d+/g) ?? [];
    this.btn_wechat.active = supportedMethods.includes(`${ChannelPayType.WECHAT}`);
    this.btn_ali.active = supportedMethods.includes(`${ChannelPayType.ALIPAY}`);
    // Reads the two states set just above, so it has to come after them.
    this.noMethods.active = !this.btn_wechat.active && !this.btn_ali.active;
  }
}
