import type { GoodsRow } from '../ui/shop/goods.ts';
import { notOpenYet } from './notOpenYet.ts';

declare module '../hub.ts' {
  interface Hub {
    PropHelper: {
      /** Lets the player spend diamonds, or pay for the goods that bring those he lacks. */
      DiamondBuy_v2(
        request: { goods_id: number; desc: string; desc2: string },
        topUp: (goods: GoodsRow, activity: { act_id: number; act_type: number }) => void,
        spend: () => void,
      ): void;
    };
  }
}

export const PropHelper = { DiamondBuy_v2: notOpenYet };
