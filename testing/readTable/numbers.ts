import { formatAmount } from '../../src/table/coins/amounts.ts';
import type { SentMessage } from './SentMessages.ts';
import type { Sight } from './Sights.ts';

/**
 * Regular expressions for texts whose numbers aren't compared. Each is matched with the path of the text's node,
 * followed by the text.
 */
const OTHER_PARTS: readonly string[] = [
  // Countdowns, and numbers that count up to a value.
  'time',
  'goldflytip',
  'netDelay',
  '/roll/',
  'maima/caption',
  'baofen/won@Label [^+]',
  'baofen/times@',
  // Computed by the client from the tiles that the player holds.
  'laiziLeft',
  // Compared in other files.
  'badges@',
  'purse@',
  'lb_name',
  '/rows@/',
  // The answers to a question before the first turn.
  'btns@',
  // Texts that have nothing to do with the hand.
  'jackpot',
  'BeastBall',
  'hongbao',
  'activeBtnArr',
  'UiHall',
  'Matching',
  'SignIn',
  'Marquee',
  'Toast',
  'levelup',
  'Achieve',
  'Collection',
];
const IS_OTHER = new RegExp(OTHER_PARTS.join('|'), 'i');
/** Fields of messages that contain tiles, seats, ids and times instead of numbers that players read. */
const OTHER_FIELDS = /^(l?pai|oper|fl[ag]g?|.*(uid|id|site|time|tm)$)/i;
const PERCENTAGE_OR_TAG = /\d+%|<[^>]*>|,/g;
const NUMBER = /\d+(\.\d+)?万?/g;
/** Amounts from this number on are shortened, such as 1.53万. */
const FIRST_SHORT_AMOUNT = 10_000;
/** Maximum time from a message until its numbers appear, in milliseconds. */
const MAX_DELAY = 12_000;

/**
 * Lists numbers that have appeared on the screen, although the server hasn't sent them shortly before. `names` are
 * those of the players, which may contain digits. `known` contains numbers that players see without a message, such as
 * those in the room's configuration.
 */
export function inventedNumbers(
  messages: readonly SentMessage[],
  sights: readonly Sight[],
  names: readonly string[],
  known: readonly number[],
): string[] {
  const sent = messages.map(({ content, at }) => ({ at, numbers: new Set(numbersSent(content)) }));

  return sights.flatMap(({ look, isText, path, at }) => {
    if (!isText || IS_OTHER.test(`${path} ${look}`)) return [];

    const recent = sent.filter((message) => message.at <= at && message.at > at - MAX_DELAY);
    const isSent = (number: number) =>
      number < 2 || known.includes(number) || recent.some(({ numbers }) => numbers.has(number));
    const text = names.reduce((words, name) => words.replace(name, ''), look);
    const isInvented = numbersRead(text).some((number) => !isSent(number));
    return isInvented ? `${path}: the server hasn't sent the number in "${look}"` : [];
  });
}

/** Returns the numbers in a message, and the lengths of its lists, because players may read how many there are. */
function numbersSent(value: unknown): number[] {
  if (typeof value === 'number') return [Math.abs(value), ...numbersRead(formatAmount(Math.abs(value)))];
  if (typeof value === 'string') return numbersRead(value);
  if (Array.isArray(value)) return [value.length, ...value.flatMap(numbersSent)];
  if (typeof value !== 'object' || value === null) return [];
  return Object.entries(value).flatMap(([field, entry]) => (OTHER_FIELDS.test(field) ? [] : numbersSent(entry)));
}

const numbersRead = (text: string): number[] =>
  (text.replace(PERCENTAGE_OR_TAG, '').match(NUMBER) ?? []).map((digits) =>
    digits.endsWith('万') ? Math.round(FIRST_SHORT_AMOUNT * Number.parseFloat(digits)) : Number(digits),
  );
