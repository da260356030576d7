import type { mjDataBase } from '../../table/client/mjDataBase.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { southern } from './messages.ts';

type ResultMessage = Partial<MessageOf<typeof southern.PIAOFEN>>;

/**
 * Text for a seat in the details of a hand: its patterns and their value, anything else that counts, and after a colon
 * the total. `parts` describes what else the total consists of.
 */
export function handText(data: mjDataBase, site: Seat, parts = ''): string {
  // The server's text has the form 'patterns:value:extras'.
  const serverText = data.scoreOf(site)?.strContent ?? '';
  const [patterns = '', value = '', extras = ''] = serverText.split(':');
  let description = `${patterns} ${value}`;
  if (extras) description += ` (${extras})`;
  if (parts) description += ` ${parts}`;

  const result = data.currSuanfen302 as ResultMessage | null;
  const total = result?.fen?.[site] ?? 0;
  const sign = total > 0 ? '+' : '';

  return `${description}:合计${sign}${total}分`;
}
