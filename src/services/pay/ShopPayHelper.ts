/*
 * Starts payments for money and passes hall messages, logins and platform messages on to one
 * `Payment`, which is created on first use and then shared. `callPay` hands an order over; later
 * messages about it arrive through the listeners. A delivery also closes the open order and
 * triggers the report for advertising.
 */
import { ManagerHelper } from '../../core/cache/ManagerHelper.ts';
import { D } from '../../core/config/D.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { successOrShowRefusal } from '../../core/tools/replies.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { isPush } from '../../core/wire/pushes.ts';
import type { ret_msg } from '../../net/shell/ShellCalls.ts';
import { choosePayment } from './choosePayment.ts';
import { OpenOrders } from './OpenOrders.ts';
import type { PaymentOrder } from './order.ts';
import { Payment } from './Payment.ts';

declare module '../../hub.ts' {
  interface Hub {
    shopPayHelper: ShopPayHelper;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    on_message_for_ad_developer: [conversion: { stype: 'pay' | 'create'; money?: number }];
    reqPaymentToS: [act_id?: number];
  }
}

let payment: Payment | undefined;

/**
 * Returns the payment for this installation, and creates it on the first call. Returns undefined if nothing can be paid
 * here.
 */
export function payapi(): Payment | undefined {
  const name = choosePayment();
  // While no channel is found, nothing is stored, so a later call tries again.
  if (name) payment ??= new Payment(name);
  return payment;
}

/** The entry point for every payment with money. */
export class ShopPayHelper extends ManagerHelper {
  readonly openOrders = new OpenOrders();

  callPay(order: PaymentOrder): void {
    eventMananger.sendEvent(EventName.reqPaymentToS, order.act_id);

    const currentPayment = payapi();
    // Without a channel the order ends at once, so a caller that waits for `ended` isn't left
    // hanging.
    if (currentPayment) currentPayment.placeOrder(order);
    else order.ended?.();
  }

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: unknown): void {
    if (isPush(Hall.receiptChecked, id, message)) successOrShowRefusal(message);

    if (isPush(Hall.purchaseDelivered, id, message)) {
      this.openOrders.end(message.goods_id);
      reportPurchase(message.goods_id);
    }

    // The two messages handled above are passed on as well, because `Payment` completes a store's
    // purchase when its receipt was accepted.
    payapi()?.on_deal_hallmsg(id, message);
  }

  @listen_method(EventName.on_sys_login)
  on_sys_login(): void {
    payapi()?.on_sys_login();
  }

  @listen_method(EventName.on_platform_msg)
  on_platform_msg(message: ret_msg): void {
    payapi()?.on_platform_msg(message);
  }

  override on_account_change(): void {
    super.on_account_change();
    // Orders of the previous account must not count as open for the next one.
    this.openOrders.clear();
  }
}

/** Reports the purchase, in hundredths of a yuan, so that advertising campaigns can be evaluated. */
function reportPurchase(goodsId: number): void {
  // Goods that are unknown or have no price aren't reported. Goods for 6 yuan are reported as 600.
  const money = D.shopGoods[goodsId]?.goods_price;
  if (money) eventMananger.sendEvent(EventName.on_message_for_ad_developer, { stype: 'pay', money });
}
