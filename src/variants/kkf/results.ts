import { parseResultWords, type ResultWords } from '../../table/protocol/resultWords.ts';
import type { Seat } from '../../table/protocol/seats.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { kkfData } from './kkfData.ts';
import type { TableKey } from './layingAside.ts';
import type { kkf } from './messages.ts';

type Worth = MessageOf<typeof kkf.PIAOFEN>;

/**
 * Marks for wild tiles that double a win, by the reason: the wild tile is a wind; the dice were equal; the wild tile is
 * a 2, 5 or 8.
 */
const WILD_KIND_MARKS = [undefined, 'fenglai', 'baolai', 'jianglai'];
/**
 * Values of `lianjin_fanjin`, which compares a win with the previous one. If both had the highest possible value, either
 * the same player has won both of them, or another player has won the previous one.
 */
const [NO_SERIES, SAME_PLAYER, OTHER_PLAYER] = [0, 1, 2];

/**
 * Returns the marks shown after the patterns of a hand. They stand for a win with the highest possible value, for a
 * wild tile that doubles the win, and for additional payments. In the game `kkf`, some marks are only shown for
 * winners.
 */
export function marksOf(worth: Partial<Worth> | null, seat: Seat, key: TableKey = 'kkf'): string[] {
  const hasWon = parseResultWords(worth?.scoreArr?.[seat]?.strContent).patterns.length > 0;
  const showsAllMarks = hasWon || key === 'fkkkf';
  const marks: string[] = [];

  const hasMaximumValue = !!worth?.scoreArr1?.[seat]?.hu_name;
  switch (worth?.lianjin_fanjin?.[seat] ?? NO_SERIES) {
    case NO_SERIES:
      if (hasMaximumValue && showsAllMarks) marks.push('jin');
      break;
    case SAME_PLAYER:
      if (hasWon) marks.push('lianjin');
      break;
    case OTHER_PLAYER:
      marks.push('fanjin');
  }

  const { IsFengLai: wildKind = 0, baopai = 0, fakuan = 0 } = worth?.scoreArr2?.[seat] ?? {};
  const wildKindMark = WILD_KIND_MARKS[wildKind];
  if (wildKindMark && showsAllMarks) marks.push(wildKindMark);

  // Additional payments.
  if (baopai > 0) marks.push('baopai');
  if (fakuan > 0) marks.push('fafen');

  return marks;
}

/**
 * Words for a seat in the details of a hand: patterns, extra payments and the fans (番) at the end, then the multiplier
 * of the win. Some servers send a description instead, such as "杠上开花". It follows the fans, because there is only
 * room for a short text in place of the multiplier.
 */
export function wordsOf({ currSuanfen302 }: kkfData, site: Seat): ResultWords {
  const { scoreArr, scoreArr1, scoreArr2 } = (currSuanfen302 ?? {}) as Partial<Worth>;
  const { patterns, details } = parseResultWords(scoreArr?.[site]?.strContent);
  const [valueText = ''] = details;
  const extraPayment = scoreArr2?.[site]?.hu_name ?? '';

  const hasWon = patterns.length > 0;
  const fans = scoreArr1?.[site]?.fanshu ?? 0;
  const fansText = hasWon ? `（${fans}番出门）` : `（合计${fans}番）`;

  const isMultiplier = /^\d+倍$/.test(valueText);
  const [description, multiplier] = isMultiplier ? ['', valueText] : [valueText, ''];

  return { patterns: [...patterns, extraPayment, fans > 0 ? fansText : '', description], details: [multiplier] };
}
