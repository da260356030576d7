export const MOST = 99;

/** The count to buy, and what the player is told when it isn't the one he wanted. */
export interface Quantity {
  count: number;
  fault?: string;
}

export function quantityOf(wanted: number): Quantity {
  if (wanted > MOST) return { count: MOST, fault: '达到最大购买数量' };
  return { count: Math.max(1, wanted) };
}

/** What the player wrote; nothing counts as one. */
export function writtenQuantity(text: string): Quantity {
  return /^\d*$/.test(text) ? quantityOf(Number(text)) : { count: 1, fault: '请输入正确的数值!' };
}
