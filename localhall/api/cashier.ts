import { type ApiCalls, deny, LOG_IN_AGAIN, SHOW_TEXT } from '../apiCall.ts';
import { completeOrder } from '../handlers/orders.ts';

export const calls: ApiCalls = {
  // Completes an order. Called by the test cashier, which replaces all payment providers.
  payOrder: ({ hall, player, fields }) => {
    if (!player) return deny(LOG_IN_AGAIN, '请重新登录');
    return completeOrder(hall, player, String(fields.order_id)) ? {} : deny(SHOW_TEXT, '订单不存在');
  },
  // The client sends a record of each order that is paid through customer service. This server doesn't need it.
  saveOrder: () => ({}),
};
