const MAX_QUANTITY = 99;

/** The quantity to buy, with a message if it differs from what the player has entered. */
export interface Quantity {
  count: number;
  fault?: string;
}

export function limitQuantity(requestedCount: number): Quantity {
  if (requestedCount > MAX_QUANTITY) return { count: MAX_QUANTITY, fault: '达到最大购买数量' };
  return { count: Math.max(1, requestedCount) };
}

/** Returns the quantity that the player has entered. Empty input counts as one. */
export function parseQuantity(text: string): Quantity {
  return /^\d*$/.test(text) ? limitQuantity(Number(text)) : { count: 1, fault: '请输入正确的数值!' };
}
