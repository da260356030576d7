import { notOpenYet } from './notOpenYet.ts';

declare module '../hub.ts' {
  interface Hub {
    shopPayHelper: {
      /** Money for goods. `param` comes back with the push that tells of the payment; the mode has no effect. */
      callPay(
        order: {
          goods_id: number;
          act_id?: number;
          act_type?: number;
          other_data: { real_price: number };
          param?: object;
        },
        mode?: number,
      ): void;
    };
  }
}

export const shopPayHelper = { callPay: notOpenYet };
