import type { Prop } from '../handlers/bagItems.ts';

/** The contents of gifts that only the server knows. */
export const giftContents: Record<number, Prop[]> = {
  701: [
    { prop_id: 2, prop_num: 40000 },
    { prop_id: 901, prop_num: 3 },
  ],
};
