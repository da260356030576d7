import { formatSigned } from '../coins/amounts.ts';
import type { FlowLine, PaymentSum } from './flow.ts';

const LOSS_COLOR = '#697ECF';

/** Returns the color in which a payment is listed. */
export const scoreColor = (score: number): string => (score > 0 ? '#DD6E2F' : LOSS_COLOR);

/** Formats a sum of payments. Without a sign, a sum of 0 would look like a digit of the text in front of it. */
const formatTotal = (sum: number): string => (sum ? formatSigned(sum) : '+0');

/** Returns the total of a player's payments and the color in which it is shown. */
export function paymentTotal(lines: readonly FlowLine[]): { text: string; color: string } {
  const sum = lines.reduce((total, { score }) => total + score, 0);
  return { text: formatTotal(sum), color: sum >= 0 ? '#F85900' : LOSS_COLOR };
}

/** Describes all payments for the same reason, such as "杠x2+300". */
export function describeSum({ name, count, sum }: PaymentSum): string {
  const countText = count > 1 ? `x${count}` : '';
  return name + countText + formatTotal(sum);
}
