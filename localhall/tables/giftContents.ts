import type { Prop } from '../handlers/bagItems.ts';

/** The contents of gifts that the client doesn't know in advance, by the `goods_reward` of the goods. */
export const giftContents: Record<number, Prop[]> = {
  701: [
    { prop_id: 2, prop_num: 40000 },
    { prop_id: 901, prop_num: 3 },
  ],
};
