import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { clock } from '../../engine/clock.ts';
import { OwnQuestion } from '../../net/OwnQuestion.ts';
import type { Sale } from '../shop/shopTypes.ts';

/** Milliseconds in which another tap can only be a mistake: the cashier is on his way. */
const EAGER = 3000;
/** Nobody is still at the cashier then. */
export const PATIENCE = 30 * 60_000;

/** Orders that may still be paid. Two for one wish could both be, and an activity may sell the same thing in two packs. */
export class OpenOrders {
  /** By goods: when it was made, and the activity that sells them. */
  private readonly orders = new Map<number, { at: number; act_id: number }>();

  /** Notes an order that is about to be made; false when the player leaves it at the one before. */
  async begin(goodsId: number, actId = 0): Promise<boolean> {
    const rivals = [...this.orders].filter(
      ([id, { at, act_id }]) => clock.now() < at + PATIENCE && (id === goodsId || (act_id && act_id === actId)),
    );
    if (rivals.some(([, { at }]) => clock.now() < at + EAGER)) return false;
    if (rivals.length && !(await isOrderedAgain(rivals.map(([id]) => id)))) return false;
    this.orders.set(goodsId, { at: clock.now(), act_id: actId });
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

/** The question goes when something of the first order comes. */
async function isOrderedAgain(ordered: number[]): Promise<boolean> {
  const question = new OwnQuestion();
  const stop = eventMananger.AddListener(EventName.on_bought, ({ goods }: Sale) => {
    if (ordered.some((id) => goods.includes(id))) question.close();
  });
  const isSure = await question.ask('上一笔订单仍在处理，是否重新支付？', '重新支付', '取消');
  stop();
  return isSure;
}
