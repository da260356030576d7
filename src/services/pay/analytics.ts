import { report } from '../../core/events/report.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { PaymentOrder } from './order.ts';

/** Where an order was placed, as numbered in the analytics. */
const Entrance = { HALL: 1, TABLE: 2 };

/** Reports that the player wants to pay. */
export function uploadAnalysis({ goods_id }: PaymentOrder): void {
  const isInHall = hub.scenceManager.getCurScence() === 'hall';
  const order_entrance_2 = isInHall ? Entrance.HALL : Entrance.TABLE;
  report('try_order', { paygoods_id: goods_id, order_entrance_2, room_id: hub.deskManager.last_roomid });
}

/**
 * Reports a step of a payment, with the state of the network, because a bad connection may have disturbed the payment.
 */
export function uploadAnalysis_v2(name: string, properties: object = {}): void {
  report(name, { ...properties, time: globalData.getServerTime(), netState: globalData.netType });
}
