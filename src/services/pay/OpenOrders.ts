import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { clock } from '../../engine/clock.ts';
import type { OwnQuestion } from '../../net/OwnQuestion.ts';
import type { Sale } from '../shop/shopTypes.ts';

/** Milliseconds in which another tap can only be a mistake: the cashier is on his way. */
const EAGER = 3000;
/** Nobody is still at the cashier then. */
export const PATIENCE = 30 * 60_000;

interface Order {
  goods_id: number;
  /** The activity that sells them, else 0. */
  act_id: number;
  at: number;
}

/** Orders that may still be paid. Two for one wish could both be, and an activity may sell the same thing in two packs. */
export class OpenOrders {
  private readonly orders = new Map<number, Order>();

  /** Notes an order that is about to be made. False when the question keeps the player from it. */
  async begin(question: OwnQuestion, goods_id: number, act_id = 0): Promise<boolean> {
    const now = clock.now();
    const rivals = [...this.orders.values()].filter(
      (order) => now < order.at + PATIENCE && (order.goods_id === goods_id || (act_id && order.act_id === act_id)),
    );
    if (rivals.some(({ at }) => now < at + EAGER)) return false;
    if (rivals.length && !(await isOrderedAgain(question, rivals))) return false;
    this.orders.set(goods_id, { goods_id, act_id, at: clock.now() });
    return true;
  }

  /** Paid, or come to nothing. */
  end(goodsId: number): void {
    this.orders.delete(goodsId);
  }

  clear(): void {
    this.orders.clear();
  }
}

/** The question goes when something of the orders before comes. */
async function isOrderedAgain(question: OwnQuestion, before: Order[]): Promise<boolean> {
  const stop = eventMananger.AddListener(EventName.on_bought, ({ goods }: Sale) => {
    if (before.some(({ goods_id }) => goods.includes(goods_id))) question.close();
  });
  const isSure = await question.ask('上一笔订单仍在处理，是否重新支付？', '重新支付', '取消');
  stop();
  return isSure;
}
