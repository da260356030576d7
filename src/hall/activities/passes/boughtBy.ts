import { PAID } from '../../../services/pay/order.ts';
import { readJsonText } from '../../../services/shared/jsonText.ts';

interface Payment {
  goods_id?: number;
  other_data?: unknown;
}

/** The goods that a push of the hall tells of: those paid for, and those that the server bought with the diamonds. */
export function boughtBy(id: number, { goods_id, other_data }: Payment): number[] {
  if (id !== PAID) return [];
  return [goods_id, readJsonText(other_data)?.new_target_id].map(Number).filter((goods) => goods > 0);
}
