import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { stopAll } from '../../core/events/stopAll.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { clock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { OwnQuestion } from '../../net/OwnQuestion.ts';
import type { Sale } from '../shop/shopTypes.ts';
import { PATIENCE } from './OpenOrders.ts';
import type { PaymentOrder } from './order.ts';

interface Goods {
  goods_id: number;
  goods_price: number;
}

/**
 * A payment for which something else waits. Its order carries a mark, which comes back when it is paid: the same goods
 * may be paid for something else, or long after this was given up.
 */
export class AwaitedTopUp {
  private settle: (isPaid: boolean) => void = () => {};
  /** Whether to pay again; it goes with what the payment was for. */
  private readonly question = new OwnQuestion();

  constructor(private readonly purpose: string) {}

  /** Orders it, and tells whether it was paid while it was awaited. The one before is awaited no longer. */
  async order(
    { goods_id, goods_price }: Goods,
    { act_id, act_type }: Pick<PaymentOrder, 'act_id' | 'act_type'> = {},
    param: object = {},
  ): Promise<boolean> {
    const { openOrders } = hub.shopPayHelper;
    if (!(await openOrders.begin(this.question, goods_id, act_id))) return false;
    this.forget();
    const mark = `${this.purpose} ${globalData.myUid} ${clock.now()}`;
    return new Promise((done) => {
      const settle = (isPaid: boolean) => {
        stop();
        done(isPaid);
      };
      const stop = stopAll(
        clock.after(PATIENCE, () => settle(false)),
        eventMananger.AddListener(EventName.on_bought, (sale: Sale) => sale.mark === mark && settle(true)),
      );
      this.settle = settle;
      const ended = () => {
        openOrders.end(goods_id);
        settle(false);
      };
      const other_data = { real_price: goods_price };
      hub.shopPayHelper.callPay({ goods_id, other_data, act_id, act_type, param: { ...param, mark }, ended });
    });
  }

  forget(): void {
    this.question.close();
    this.settle(false);
  }
}
