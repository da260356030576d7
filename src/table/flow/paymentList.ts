import type { HallReply } from '../../core/wire/hallMessages.ts';
import type { Class } from '../../engine/registry.ts';
import { type mjDataBase, withPerHandFields } from '../client/mjDataBase.ts';
import type { ResultWords } from '../protocol/resultWords.ts';
import { type FlowLine, paymentLines, sumByReason } from './flow.ts';
import { describeSum } from './paymentWords.ts';

/** Payments with a higher `score_type` aren't part of the hand, so they aren't listed. */
const MAX_SCORE_TYPE = 10_000;

/** Returns a class like `base` that also lists the payments of the running hand. */
export const withPaymentList = <Base extends Class<mjDataBase>>(base: Base) =>
  class extends withPerHandFields(
    {
      /** Wins and payments by seat, newest first. */
      Score_details: [] as FlowLine[][],
    },
    base,
  ) {
    /** Adds a payment to the list of each seat that it has brought or cost something. */
    analysis_Details(scores: readonly number[], text: string, doubled?: readonly boolean[]): void {
      for (const [seat, lines] of paymentLines(scores, text, doubled).entries()) {
        this.Score_details[seat] = [...lines, ...(this.Score_details[seat] ?? [])];
      }
    }

    /** Restores the hand's payments from before the connection dropped. */
    restoreDetails({ players = [], extradata: paymentTexts = [] }: Partial<HallReply<'getDeskState'>>): void {
      this.Score_details = [];

      const paymentsBySeat = players.map(({ details = [] }) =>
        details.filter(({ score_type }) => score_type <= MAX_SCORE_TYPE),
      );
      const doubled = players.map(({ is_double }) => is_double > 0);

      // The first text describes the first payment of every player, and so on.
      for (const [index, text] of paymentTexts.entries()) {
        const scores = paymentsBySeat.map((payments) => payments[index]?.score ?? 0);
        this.analysis_Details(scores, text, doubled);
      }
    }
  };

export type PaymentListData = InstanceType<ReturnType<typeof withPaymentList>>;

/** The reason for the payment that a player gets for their own win. */
const OWN_WIN = '胡';

/**
 * Adds to a player's words in the settlement what they have won and paid, with a sum for each reason, such as
 * 被自摸-100. Otherwise, it would seem that a player has lost coins by winning.
 */
export function addPaymentSums(words: ResultWords, payments: readonly FlowLine[] = []): ResultWords {
  const { patterns, details } = words;
  // The payment for the player's own win has the name of one of its patterns, which are already listed.
  const sums = sumByReason(payments, ({ detail }) => (patterns.includes(detail) ? OWN_WIN : detail));

  const hasOnlyWon = sums.length === 1 && sums[0]!.name === OWN_WIN;
  if (hasOnlyWon) return words;
  return { patterns, details: [...details, ...sums.map(describeSum)] };
}
