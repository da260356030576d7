import { globalData } from '../../core/state/GlobalData.ts';
import { clock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { readJsonText } from '../shared/jsonText.ts';
import { PAID, type PaymentOrder } from './order.ts';

interface Goods {
  goods_id: number;
  goods_price: number;
}

/**
 * A top-up for which something else waits. Its order carries a mark, which comes back when it is paid: the same goods
 * may be paid for something else, or long after this was given up.
 */
export class AwaitedTopUp {
  private mark = '';
  private payCallback: (() => void) | null = null;

  constructor(private readonly purpose: string) {}

  /** Orders it; the one before is awaited no longer. */
  order({ goods_id, goods_price }: Goods, activity: Pick<PaymentOrder, 'act_id' | 'act_type'> = {}): void {
    this.mark = `${this.purpose} ${globalData.myUid} ${clock.now()}`;
    const param = { mark: this.mark };
    hub.shopPayHelper.callPay({ goods_id, other_data: { real_price: goods_price }, ...activity, param });
  }

  /** What follows, once. */
  follow(action: (() => void) | null): void {
    this.payCallback = action;
  }

  /** What follows now, if this push tells of the payment; null for any other. */
  paid(id: number, message: { other_data?: unknown }): (() => void) | null {
    if (id !== PAID || !this.mark || readJsonText(message.other_data)?.mark !== this.mark) return null;
    const { payCallback } = this;
    this.forget();
    return () => payCallback?.();
  }

  forget(): void {
    this.mark = '';
    this.payCallback = null;
  }
}
