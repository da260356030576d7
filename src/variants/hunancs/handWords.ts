import type { mjDataBase } from '../../table/client/mjDataBase.ts';
import type { ResultWords } from '../../table/protocol/resultWords.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { southern } from './messages.ts';

type ResultMessage = Partial<MessageOf<typeof southern.PIAOFEN>>;

/**
 * Words for a seat in the details of a hand: its patterns and their value, anything else that counts, and the total.
 * `parts` describes what else the total consists of.
 */
export function handWords(data: mjDataBase, site: Seat, parts: readonly string[] = []): ResultWords {
  const { patterns, details } = data.sentWords(site);
  const [value = '', extras] = details;
  const extraText = extras ? `(${extras})` : '';

  const result = data.currSuanfen302 as ResultMessage | null;
  const total = result?.fen?.[site] ?? 0;
  const sign = total > 0 ? '+' : '';

  return { patterns: [...patterns, value, extraText, ...parts], details: [`合计${sign}${total}分`] };
}
