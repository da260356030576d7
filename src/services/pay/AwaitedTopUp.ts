import { globalData } from '../../core/state/GlobalData.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { readJsonText } from '../shared/jsonText.ts';
import { PAID, type PaymentOrder } from './order.ts';

interface Goods {
  goods_id: number;
  goods_price: number;
}

/** Nobody is still at the cashier then. */
const PATIENCE = 30 * 60_000;

/**
 * A payment for which something else waits. Its order carries a mark, which comes back when it is paid: the same goods
 * may be paid for something else, or long after this was given up.
 */
export class AwaitedTopUp {
  private mark = '';
  private settle: (isPaid: boolean) => void = () => {};
  private payCallback: (() => void) | null = null;
  private stopWaiting: Stop = () => {};

  constructor(private readonly purpose: string) {}

  /**
   * Orders it, and tells whether it was paid while it was awaited. The one before is awaited no longer. `onEnded` hears
   * when nobody will pay it any more.
   */
  order(
    { goods_id, goods_price }: Goods,
    { act_id, act_type }: Pick<PaymentOrder, 'act_id' | 'act_type'> = {},
    param: object = {},
    onEnded: () => void = () => {},
  ): Promise<boolean> {
    this.forget();
    const mark = `${this.purpose} ${globalData.myUid} ${clock.now()}`;
    this.mark = mark;
    this.stopWaiting = clock.after(PATIENCE, () => this.forget());
    const paid = new Promise<boolean>((done) => {
      this.settle = done;
    });
    const other_data = { real_price: goods_price };
    const ended = () => {
      onEnded();
      if (this.mark === mark) this.forget();
    };
    hub.shopPayHelper.callPay({ goods_id, other_data, act_id, act_type, param: { ...param, mark }, ended });
    return paid;
  }

  /** What follows, once. */
  follow(action: (() => void) | null): void {
    this.payCallback = action;
  }

  /** Whether this push tells of the payment. */
  paid(id: number, message: { other_data?: unknown }): boolean {
    if (id !== PAID || !this.mark || readJsonText(message.other_data)?.mark !== this.mark) return false;
    const { payCallback } = this;
    this.end(true);
    payCallback?.();
    return true;
  }

  forget(): void {
    this.end(false);
  }

  private end(isPaid: boolean): void {
    this.stopWaiting();
    this.settle(isPaid);
    this.mark = '';
    this.payCallback = null;
  }
}
