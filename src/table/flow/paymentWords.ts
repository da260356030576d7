import { formatSigned } from '../coins/amounts.ts';
import type { FlowLine } from './flow.ts';

const LOSS_COLOR = '#697ECF';

/** Returns the color in which a payment is listed. */
export const scoreColor = (score: number): string => (score > 0 ? '#DD6E2F' : LOSS_COLOR);

/** Returns the total of a player's payments and the color in which it is shown. */
export function paymentTotal(lines: readonly FlowLine[]): { text: string; color: string } {
  const sum = lines.reduce((total, { score }) => total + score, 0);
  return { text: sum ? formatSigned(sum) : '+0', color: sum >= 0 ? '#F85900' : LOSS_COLOR };
}
