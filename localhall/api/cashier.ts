import { type ApiCalls, deny, LOG_IN_AGAIN, SHOW_TEXT } from '../apiCall.ts';
import { completeOrder } from '../handlers/orders.ts';

export const calls: ApiCalls = {
  // The test cashier replaces all payment providers.
  '5002/1': ({ hall, player, fields }) => {
    if (!player) return deny(LOG_IN_AGAIN, '请重新登录');
    return completeOrder(hall, player, String(fields.order_id)) ? {} : deny(SHOW_TEXT, '订单不存在');
  },
  // The record of an order that is paid through customer service. It isn't needed here.
  '5002/1001': () => ({}),
};
