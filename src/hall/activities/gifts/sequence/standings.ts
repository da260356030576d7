import { D } from '../../../../core/config/D.ts';

export interface Standing {
  isBought: boolean;
  /** Why it can't be bought now; empty when it can. */
  tip: string;
}

/** Of the goods at that place of a chain in which each day has its own. */
export function dayStanding(at: number, today: number, left: number): Standing {
  const day = at + 1;
  if (day > today) return { isBought: false, tip: `第${day}天才能购买此礼包哦~` };
  if (day < today) return { isBought: true, tip: '只能购买当天的礼包哦~' };
  return left ? { isBought: false, tip: '' } : { isBought: true, tip: '礼包已售罄' };
}

export interface Step {
  goods_id: number;
  buy_limit: number;
  buy_time: number;
  /** 0, or nothing, until the one before was bought. */
  can_buy?: number;
}

/** Of a pack that opens with the one before it, whose name is told. */
export function stepStanding(steps: readonly Step[], at: number): Standing & { opener: string } {
  const { buy_limit, buy_time, can_buy } = steps[at]!;
  const opener = D.shopGoods[steps[at - 1]?.goods_id ?? 0]?.goods_name ?? '上一个礼包';
  if (buy_time === buy_limit) return { isBought: true, tip: '礼包已售罄~', opener };
  return { isBought: false, tip: can_buy ? '' : `需购买${opener}后解锁`, opener };
}
