import { report } from '../../core/events/report.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { PaymentOrder } from './order.ts';

/** Reports that the player wants to pay. */
export function uploadAnalysis({ goods_id }: PaymentOrder): void {
  const order_entrance_2 = hub.scenceManager.getCurScence() === 'hall' ? 1 : 2;
  report('try_order', { paygoods_id: goods_id, order_entrance_2, room_id: hub.deskManager.last_roomid });
}

/**
 * Reports a step of a payment, with the state of the network, because a bad connection may have disturbed the payment.
 */
export function uploadAnalysis_v2(name: string, properties: object = {}): void {
  report(name, { ...properties, time: globalData.getServerTime(), netState: globalData.netType });
}
