import { report } from '../../core/events/report.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { hub } from '../../hub.ts';
import type { PaymentOrder } from './order.ts';

/** The player wants to pay. */
export function uploadAnalysis({ goods_id }: PaymentOrder): void {
  const order_entrance_2 = hub.scenceManager.getCurScence() === 'hall' ? 1 : 2;
  report('try_order', { paygoods_id: goods_id, order_entrance_2, room_id: hub.deskManager.last_roomid });
}

/** A step of a payment, with what may have disturbed it. */
export function uploadAnalysis_v2(name: string, properties: object = {}): void {
  report(name, { ...properties, time: globalData.getServerTime(), netState: globalData.netType });
}
