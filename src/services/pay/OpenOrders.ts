import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { clock } from '../../engine/clock.ts';
import type { RevocableQuestion } from '../../net/RevocableQuestion.ts';
import { isCoolingDown } from '../../ui/click/UIEventListener.ts';

/**
 * How long after an order another tap is ignored as a mistake, in milliseconds. The payment page is still opening then.
 */
const REPEAT_TAP_TIME = 3000;
/** How long an order may still be paid, in milliseconds. */
export const PAYMENT_TIMEOUT = 30 * 60_000;

interface Order {
  goods_id: number;
  /** Id of the activity that sells the goods, or 0 if none does. */
  act_id: number;
  /** When the order was placed, in milliseconds. */
  at: number;
}

/**
 * Orders that may still be paid. They are remembered so that the player is asked before ordering the same goods, or
 * other goods of the same activity, a second time.
 */
export class OpenOrders {
  private readonly orders = new Map<number, Order>();

  /**
   * Registers an order that is about to be placed. Returns false for a repeated tap, or if the player doesn't confirm a
   * second order.
   */
  async begin(question: RevocableQuestion, goods_id: number, act_id = 0): Promise<boolean> {
    const similarOrders = this.findSimilar(goods_id, act_id);
    const isRepeatedTap = similarOrders.some(({ at }) => isCoolingDown(at, REPEAT_TAP_TIME, clock.now()));
    if (isRepeatedTap) return false;

    if (similarOrders.length > 0) {
      const isConfirmed = await confirmReorder(question, similarOrders);
      if (!isConfirmed) return false;
    }

    this.orders.set(goods_id, { goods_id, act_id, at: clock.now() });
    return true;
  }

  /** Returns the orders for the same goods or the same activity that may still be paid. */
  private findSimilar(goodsId: number, actId: number): Order[] {
    return [...this.orders.values()].filter(({ goods_id, act_id, at }) => {
      const isPayable = clock.now() < at + PAYMENT_TIMEOUT;
      const isForSameActivity = actId !== 0 && act_id === actId;
      return isPayable && (goods_id === goodsId || isForSameActivity);
    });
  }

  /** Called when an order was paid or has failed. */
  end(goodsId: number): void {
    this.orders.delete(goodsId);
  }

  clear(): void {
    this.orders.clear();
  }
}

/** Asks whether to order again. The question closes if the goods of an earlier order arrive. */
async function confirmReorder(question: RevocableQuestion, earlierOrders: Order[]): Promise<boolean> {
  const stopListening = eventMananger.AddListener(EventName.on_bought, ({ goods }) => {
    const hasArrived = earlierOrders.some(({ goods_id }) => goods.includes(goods_id));
    if (hasArrived) question.close();
  });

  const isConfirmed = await question.ask('上一笔订单仍在处理，是否重新支付？', '重新支付', '取消');
  stopListening();
  return isConfirmed;
}
