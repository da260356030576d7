import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { kkf } from './messages.ts';

type Worth = MessageOf<typeof kkf, 302>;

const KINDS = ['', 'fenglai', 'baolai', 'jianglai'];
/** The highest worth twice in a row, and somebody else's after it. */
const [AGAIN, TURNED] = [1, 2];

/** What has made a hand dear: drawings behind its kinds. */
export function marksOf(worth: Partial<Worth> | null, seat: Seat): string[] {
  const hasWon = !!worth?.scoreArr?.[seat]?.strContent;
  const { IsFengLai = 0, baopai = 0, fakuan = 0 } = worth?.scoreArr2?.[seat] ?? {};
  const gold = worth?.lianjin_fanjin?.[seat] ?? 0;
  const marks: [isThere: boolean, mark: string][] = [
    [hasWon && !gold && !!worth?.scoreArr1?.[seat]?.hu_name, 'jin'],
    [hasWon && gold === AGAIN, 'lianjin'],
    [gold === TURNED, 'fanjin'],
    [hasWon && IsFengLai > 0, KINDS[IsFengLai] ?? ''],
    [baopai > 0, 'bao'],
    [fakuan > 0, 'fafen'],
  ];
  return marks.flatMap(([isThere, mark]) => (isThere && mark ? [mark] : []));
}
