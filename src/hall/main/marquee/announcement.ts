import { D } from '../../../core/config/D.ts';
import { wordFilter } from '../../../core/text/WordFilter.ts';
import { escapeRich } from '../../../engine/text/richText.ts';

export interface Announcement {
  /** The id of a row in `marquee`, whose `text1` is the template. */
  id: number;
  mtype: number;
  attr: (string | number)[];
}

/**
 * Returns the value for a placeholder in the template, with bad words in names masked, or undefined to remove the
 * placeholder.
 */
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
/** An optional value. If it is missing, nothing is left in the text. */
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

/** Returns the text for the news bar. Placeholders are filled by position, so that no value can add another one. */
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
