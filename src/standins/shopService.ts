import { notOpenYet } from './notOpenYet.ts';

declare module '../hub.ts' {
  interface Hub {
    shopService: {
      /** Uses an item at the table; rejects with the server's error id. */
      useProp(kind: number): Promise<unknown>;
      /** The reply as it comes, after telling the player of a refusal. */
      buyItems(goodsId: number, count: number): Promise<{ ret: number } | null>;
      /** Null after telling the player of a refusal. */
      buyItem(request: { goods_id: number; [field: string]: unknown }): Promise<{ ret: number } | null>;
    };
  }
}

/** Nothing is sold or used. */
export const shopService = {
  useProp: () => Promise.reject(),
  buyItems: async () => null,
  buyItem: async () => {
    notOpenYet();
    return null;
  },
};
