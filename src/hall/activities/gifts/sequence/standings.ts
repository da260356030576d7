import { D } from '../../../../core/config/D.ts';

export interface PackState {
  isBought: boolean;
  /** Tells the player why they can't buy the pack now; empty if they can. */
  tip: string;
}

/** Returns the state of the goods at this index, in a chain with different goods for each day. */
export function dayPackState(index: number, today: number, remainingCount: number): PackState {
  const day = index + 1;
  if (day > today) return { isBought: false, tip: `第${day}天才能购买此礼包哦~` };
  if (day < today) return { isBought: true, tip: '只能购买当天的礼包哦~' };
  return remainingCount ? { isBought: false, tip: '' } : { isBought: true, tip: '礼包已售罄' };
}

export interface SequencePack {
  goods_id: number;
  /** How many times a player can buy this pack. */
  buy_limit: number;
  /** How many times the player has bought this pack. */
  buy_time: number;
  /** 0 or absent until the previous pack has been bought. */
  can_buy?: number;
}

export interface SequencePacks {
  goods_list?: SequencePack[];
}

/** Returns the state of a pack that is unlocked by buying the previous one, and the name of the previous pack. */
export function stepPackState(steps: readonly SequencePack[], index: number): PackState & { opener: string } {
  const { buy_limit: limit, buy_time: boughtCount, can_buy: isUnlocked } = steps[index]!;
  const previousGoods = steps[index - 1]?.goods_id ?? 0;
  const opener = D.shopGoods[previousGoods]?.goods_name ?? '上一个礼包';
  const isSoldOut = boughtCount >= limit;
  if (isSoldOut) return { isBought: true, tip: '礼包已售罄~', opener };
  if (isUnlocked) return { isBought: false, tip: '', opener };
  return { isBought: false, tip: `需购买${opener}后解锁`, opener };
}
