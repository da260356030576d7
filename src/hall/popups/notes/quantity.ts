export const MOST = 99;

/** The quantity to buy, with a message if it differs from what the player has entered. */
export interface Quantity {
  count: number;
  fault?: string;
}

export function quantityOf(wanted: number): Quantity {
  if (wanted > MOST) return { count: MOST, fault: '达到最大购买数量' };
  return { count: Math.max(1, wanted) };
}

/** Returns the quantity that the player has entered. Empty input counts as one. */
export function writtenQuantity(text: string): Quantity {
  return /^\d*$/.test(text) ? quantityOf(Number(text)) : { count: 1, fault: '请输入正确的数值!' };
}
