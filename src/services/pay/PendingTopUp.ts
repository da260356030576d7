import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { RevocableQuestion } from '../../net/RevocableQuestion.ts';
import { PAYMENT_TIMEOUT } from './OpenOrders.ts';
import type { PaymentOrder } from './order.ts';

interface Goods {
  goods_id: number;
  goods_price: number;
}

/**
 * A payment that something else is waiting for. Its order contains a mark, which the server returns once it is paid.
 * Without the mark, a payment for the same goods could be taken for this one, although it was made for another purpose
 * or long after the wait was given up.
 */
export class PendingTopUp {
  /** Ends the wait for the latest payment. */
  private stopWaiting: Stop = () => {};
  /** Asks whether to pay again. The question closes when the payment is no longer needed. */
  private readonly question = new RevocableQuestion();

  constructor(private readonly purpose: string) {}

  /**
   * Starts the payment. Resolves to true once it is paid. Resolves to false if it isn't started, fails or takes too
   * long, or if `forget` or another call of `order` ends the wait for it.
   */
  async order(
    { goods_id, goods_price }: Goods,
    { act_id, act_type }: Pick<PaymentOrder, 'act_id' | 'act_type'> = {},
    param: object = {},
  ): Promise<boolean> {
    const mayOrder = await hub.shopPayHelper.openOrders.begin(this.question, goods_id, act_id);
    if (!mayOrder) return false;

    // Stop waiting for an earlier payment.
    this.forget();
    return this.pay({ goods_id, other_data: { real_price: goods_price }, act_id, act_type, param });
  }

  /** Places the order. Resolves to true once it is paid, or to false if the wait for it ends earlier. */
  private pay(order: PaymentOrder): Promise<boolean> {
    const { shopPayHelper } = hub;
    const mark = `${this.purpose} ${globalData.myUid} ${clock.now()}`;
    const { isPaid, stopWaiting } = awaitPayment(mark);
    this.stopWaiting = stopWaiting;

    // Called if the order was refused, was canceled or has failed.
    const ended = () => {
      shopPayHelper.openOrders.end(order.goods_id);
      stopWaiting();
    };
    shopPayHelper.callPay({ ...order, param: { ...order.param, mark }, ended });

    return isPaid;
  }

  /** Ends the wait. The order may still be paid, so it stays in `openOrders` until it is paid or has failed. */
  forget(): void {
    this.question.close();
    this.stopWaiting();
  }
}

/**
 * Waits until the payment with this mark is reported. `isPaid` resolves to false if that takes too long, or if
 * `stopWaiting` is called first.
 */
function awaitPayment(mark: string): { isPaid: Promise<boolean>; stopWaiting: Stop } {
  let stopWaiting: Stop = () => {};
  const isPaid = new Promise<boolean>((resolve) => {
    const finish = (result: boolean) => {
      stopListening();
      resolve(result);
    };
    const stopListening = combineStops(
      clock.after(PAYMENT_TIMEOUT, () => finish(false)),
      eventMananger.AddListener(EventName.on_bought, (sale) => {
        if (sale.mark === mark) finish(true);
      }),
    );
    stopWaiting = () => finish(false);
  });

  return { isPaid, stopWaiting };
}
