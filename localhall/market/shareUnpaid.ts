import { sum } from '../../src/core/tools/sum.ts';

/**
 * Reduces the gains of a round by what the losing players couldn't pay, so that gains and losses add up to 0. All gains
 * shrink by the same factor. What rounding leaves over goes to the highest gain.
 */
export function shareUnpaid(payments: readonly number[]): number[] {
  const gains = sum(payments.filter((payment) => payment > 0));
  if (!gains) return [...payments];

  const unpaid = sum(payments);
  const paid = gains - unpaid;
  const shared = payments.map((payment) => (payment > 0 ? Math.floor((payment * paid) / gains) : payment));

  const highestGainIndex = payments.indexOf(Math.max(...payments));
  shared[highestGainIndex]! -= sum(shared);
  return shared;
}
