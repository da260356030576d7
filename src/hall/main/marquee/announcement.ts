import { D } from '../../../core/config/D.ts';
import { wordFilter } from '../../../core/text/WordFilter.ts';
import { escapeRich } from '../../../engine/text/richText.ts';

export interface Announcement {
  /** Row of `marquee`, whose `text1` is the template. */
  id: number;
  mtype: number;
  attr: (string | number)[];
}

/** What fills a gap of the template: a value as it is, a name with its bad words covered, or a value that may miss. */
type Filling = (attr: (string | number)[]) => string | number | undefined;

const value =
  (at: number): Filling =>
  (attr) =>
    attr[at] ?? '';
const name =
  (at: number): Filling =>
  (attr) =>
    wordFilter.doString(`${attr[at] ?? ''}`);
const game =
  (at: number): Filling =>
  (attr) =>
    D.gameInfo[attr[at]!]?.name ?? '';
const room =
  (at: number): Filling =>
  (attr) => {
    const row = D.roomRule?.[attr[at]!];
    return row ? `${row.rulename}${row.roomname}` : '';
  };
/** Leaves nothing behind when it misses. */
const maybe =
  (at: number): Filling =>
  (attr) =>
    attr[at] || undefined;

const FILLINGS: Record<number, Filling[]> = {
  5: [],
  6: [name(0), game(1), value(2), value(3)],
  7: [name(0)],
  8: [name(0), maybe(1), maybe(2), maybe(3)],
  9: [name(0), maybe(1), maybe(2)],
  10: [value(0), room(1), value(2)],
  11: [name(0)],
  12: [name(0)],
  13: [name(0), maybe(1)],
  14: [name(0), maybe(1)],
  15: [name(0), maybe(1)],
};

export const isKnownKind = (mtype: number): boolean => mtype in FILLINGS;

/** The line that runs over the bar. Gaps are filled by their place, so that no value can open another. */
export function announcementText({ id, mtype, attr }: Announcement): string {
  const fillings = FILLINGS[mtype] ?? [];
  const [start = '', ...rest] = `${D.marquee[id]?.text1 ?? ''}`.split('{$}');
  const parts = rest.map((after, i) => {
    const filling = fillings[i];
    if (!filling) return `{$}${after}`;
    const filled = filling(attr ?? []);
    return (filled === undefined ? '' : `<color=#ffec70 >${escapeRich(`${filled}`)}</c>`) + after;
  });
  return start + parts.join('');
}
