import type { mjDataBase } from '../../table/client/mjDataBase.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { southern } from './messages.ts';

type ResultMessage = Partial<MessageOf<typeof southern.PIAOFEN>>;

/** Text for a seat in the details of a hand: its patterns and their value, anything else that counts, and the total. */
export function handText(data: mjDataBase, site: Seat, parts = ''): string {
  const { fen = [] } = (data.currSuanfen302 ?? {}) as ResultMessage;
  const [patterns = '', value = '', extras] = (data.scoreOf(site)?.strContent ?? '').split(':');
  const sum = fen[site] ?? 0;
  return `${patterns} ${value}${extras ? ` (${extras})` : ''}${parts && ` ${parts}`}:合计${sum > 0 ? '+' : ''}${sum}分`;
}
