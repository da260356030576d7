import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { kkfData } from './kkfData.ts';
import type { TableKey } from './layingAside.ts';
import type { kkf } from './messages.ts';

type Worth = MessageOf<typeof kkf.PIAOFEN>;

const WILD_KIND_MARKS = ['', 'fenglai', 'baolai', 'jianglai'];
/** Values of `lianjin_fanjin`: the same player has the maximum value twice in a row, or another player has it next. */
const [SAME_PLAYER, OTHER_PLAYER] = [1, 2];

/**
 * Returns the marks shown after a hand's patterns, which tell what made the hand costly. At one table, some of them
 * require a win.
 */
export function marksOf(worth: Partial<Worth> | null, seat: Seat, key: TableKey = 'kkf'): string[] {
  const hasWon = !!worth?.scoreArr?.[seat]?.strContent.split(':')[0];
  const areMarksShown = hasWon || key === 'fkkkf';
  const { IsFengLai = 0, baopai = 0, fakuan = 0 } = worth?.scoreArr2?.[seat] ?? {};
  const goldState = worth?.lianjin_fanjin?.[seat] ?? 0;
  const marks: [isThere: boolean, mark: string][] = [
    [areMarksShown && !goldState && !!worth?.scoreArr1?.[seat]?.hu_name, 'jin'],
    [hasWon && goldState === SAME_PLAYER, 'lianjin'],
    [goldState === OTHER_PLAYER, 'fanjin'],
    [areMarksShown && IsFengLai > 0, WILD_KIND_MARKS[IsFengLai] ?? ''],
    [baopai > 0, 'baopai'],
    [fakuan > 0, 'fafen'],
  ];
  return marks.flatMap(([isShown, mark]) => (isShown && mark ? [mark] : []));
}

/** Text for a seat in the details of a hand: patterns, extra payments and final fans; after a colon, the value. */
export function textOf({ currSuanfen302 }: kkfData, site: Seat): string {
  const { scoreArr, scoreArr1, scoreArr2 } = (currSuanfen302 ?? {}) as Partial<Worth>;
  const [patterns = '', worth = ''] = (scoreArr?.[site]?.strContent ?? '').split(':');
  const fans = scoreArr1?.[site]?.fanshu ?? 0;
  const fansText = fans > 0 ? (patterns ? `（${fans}番出门）` : `（合计${fans}番）`) : '';
  return `${[patterns, scoreArr2?.[site]?.hu_name, fansText].filter(Boolean).join(' ')}:${worth}`;
}
