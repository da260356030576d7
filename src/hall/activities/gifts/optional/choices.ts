const UNLIMITED = -1;

export interface OptionalPack {
  name: string;
  /** How many times the pack can be bought, or `UNLIMITED`. */
  buy_num: number;
  /** How many items the player chooses for this pack. */
  num: number;
  /** The items to choose from. A server may leave out an empty list. */
  prop?: { id: number; num: number }[];
  /** The price of the pack, in diamonds. */
  price: number;
}

export interface OptionalData {
  gift?: OptionalPack[];
  /** How many times each pack was bought, by the pack's number counted from 1. */
  gift_pack_buy_cnt?: Record<string, number>;
}

const purchaseCount = ({ gift_pack_buy_cnt = {} }: OptionalData, packIndex: number): number =>
  gift_pack_buy_cnt[packIndex + 1] ?? 0;

export function isAvailable(data: OptionalData, packIndex: number): boolean {
  const { buy_num = 0 } = data.gift?.[packIndex] ?? {};
  return buy_num === UNLIMITED || purchaseCount(data, packIndex) < buy_num;
}

/** Returns the preferred pack if it is available, otherwise the first available one, or -1 if there is none. */
export function packToShow(data: OptionalData, preferred: number): number {
  if (isAvailable(data, preferred)) return preferred;
  return (data.gift ?? []).findIndex((_, packIndex) => isAvailable(data, packIndex));
}

export function limitText(data: OptionalData, packIndex: number): string {
  const { buy_num } = data.gift![packIndex]!;
  const purchasesLeft = buy_num - purchaseCount(data, packIndex);
  return buy_num === UNLIMITED ? '' : `限购次数${purchasesLeft}/${buy_num}`;
}
