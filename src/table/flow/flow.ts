import { sum } from '../../core/tools/sum.ts';
import type { Seat } from '../protocol/seats.ts';

/** An entry in the list of what a player has won and paid in the running hand. */
export interface FlowLine {
  detail: string;
  beishu: number;
  hu_type: number;
  /** Value of the winning tile, or 0 for payments without one. */
  tile: number;
  score: number;
  /** Seats of the players who have paid this player, or whom this player has paid. */
  from: Seat[];
  /** Whether the player has won twice as much, because they have doubled the hand. */
  isDoubled?: boolean;
}

/**
 * Types of payments: for a kong, for a win, and as a penalty for a hand with tiles of all three suits (花猪) or for a
 * hand that isn't ready. Some tables send only a name, without a type.
 */
export const [KONG, WIN, PIG, NOT_READY] = [0, 1, 2, 3];
const UNKNOWN_TYPE = -1;
/** Types of penalties. A player may pay them to several others at once. */
export const PENALTY_TYPES = [PIG, NOT_READY];

/** The reason why a seat has won or paid something, as parsed from a payment's text. */
type PaymentItem = Pick<FlowLine, 'detail' | 'beishu' | 'hu_type' | 'tile'>;

/**
 * Parses the text of a payment. It has an item for each seat, separated by commas, which consists of the reason, the
 * multiple, the type, and the tile, separated by semicolons. The numbers at the end of an item may be missing.
 */
export const parsePaymentItems = (text: string): PaymentItem[] => text.split(',').map(parsePaymentItem);

function parsePaymentItem(item: string): PaymentItem {
  const [reason = '', multiple, type, tile] = item.split(';');
  return {
    detail: reason,
    beishu: parseNumber(multiple, 0),
    hu_type: parseNumber(type, UNKNOWN_TYPE),
    tile: parseNumber(tile, 0),
  };
}

/** Returns `valueIfMissing` if there is no text, and 0 if the text isn't a number. */
function parseNumber(text: string | undefined, valueIfMissing: number): number {
  if (text === undefined) return valueIfMissing;
  return Number.parseInt(text, 10) || 0;
}

/** What a seat has won with a payment, and for what. */
interface Gain {
  seat: Seat;
  /** What the other players have paid. A winner who has doubled the hand gets twice as much. */
  paid: number;
  item: PaymentItem;
}

/**
 * Returns for each seat the entries that a payment adds to its list. `scores` contains what each seat wins or pays,
 * `text` has an item for each seat, and `doubled` says which seats have doubled the hand.
 */
export function paymentLines(scores: readonly number[], text: string, doubled: readonly boolean[] = []): FlowLine[][] {
  const seats = parsePaymentItems(text).map((item, seat) => {
    const score = scores[seat] ?? 0;
    return { seat, score, paid: doubled[seat] ? score / 2 : score, item };
  });
  const gains = seats.filter(({ score }) => score > 0);
  const losers = seats.filter(({ score }) => score < 0).map(({ seat }) => seat);

  return seats.map(({ seat, score, item }) => {
    if (score > 0) return [{ ...item, score, from: losers, isDoubled: !!doubled[seat] }];
    if (score < 0) return lossLines(score, gains);
    return [];
  });
}

/**
 * Returns the entries for a player who pays: one for each winner, or a single one for penalties that are paid to
 * several players. `score` is what the player pays in total.
 */
function lossLines(score: number, gains: readonly Gain[]): FlowLine[] {
  // The line shows the payer's own score, because other players may pay the same winner, too.
  const isSharedPenalty = gains.some(({ item }) => PENALTY_TYPES.includes(item.hu_type));
  const hasSingleLine = isSharedPenalty || gains.length === 1;
  if (hasSingleLine) return [{ ...lossItem(gains[0]!), score, from: gains.map(({ seat }) => seat) }];

  // Several winners are all paid by this player alone. The newest line comes first.
  const paidAmounts = gains.map(({ paid }) => paid);
  const shares = divideLoss(score, paidAmounts);
  const lines = gains.map((gain, index) => ({ ...lossItem(gain), score: shares[index]!, from: [gain.seat] }));
  return lines.reverse();
}

/** Sums of numbers with decimals can differ from the exact value by less than this. */
const ROUNDING_ERROR = 1e-6;

/**
 * Returns how much of a player's loss goes to each winner, as negative numbers. `gains` is what the winners have been
 * paid.
 */
export function divideLoss(loss: number, gains: readonly number[]): number[] {
  const total = sum(gains);
  // Usually, the player has paid exactly what the winners got. These amounts aren't rounded, because those in the second
  // currency can have decimals.
  const isPaidExactly = Math.abs(loss + total) < ROUNDING_ERROR;
  if (isPaidExactly) return gains.map((gain) => -gain);

  // Cards can change what the winners receive or what the player pays, so the loss is divided in proportion to the wins.
  // The last winner gets the rest, so that the shares add up to the loss.
  const shares = gains.slice(0, -1).map((gain) => Math.round((loss * gain) / total));
  return [...shares, loss - sum(shares)];
}

/** Returns what the player has paid the winner for, which is in the winner's item. */
const lossItem = ({ item }: Gain): PaymentItem => ({ ...item, detail: lossText(item.detail) });

/** Returns the reason for a payment as it is shown to the player who pays. */
function lossText(detail: string): string {
  if (detail.includes('接炮')) return detail.replace('接炮', '点炮');
  return detail && `被${detail}`;
}

/** All payments that a seat has won or paid for the same reason. */
export interface PaymentSum {
  name: string;
  count: number;
  sum: number;
}

/** Adds up a seat's payments by their reason, the oldest first. `nameOf` returns the name of a payment's reason. */
export function sumByReason(lines: readonly FlowLine[], nameOf: (line: FlowLine) => string = reasonOf): PaymentSum[] {
  const totals = new Map<string, PaymentSum>();

  for (const line of lines.toReversed()) {
    const name = nameOf(line);
    const total = totals.get(name) ?? { name, count: 0, sum: 0 };
    total.count++;
    total.sum += line.score;
    totals.set(name, total);
  }

  return [...totals.values()];
}

/** Returns the name of the group to which a payment belongs when payments are added up. */
function reasonOf({ detail, hu_type: type, score }: FlowLine): string {
  if (type === KONG) return '杠';
  if (type !== WIN) return detail.replace(/^被/, '');
  if (score > 0) return '胡';
  // The first word says how the other player has won. The patterns of their hand follow.
  return detail.split(' ')[0]!;
}
