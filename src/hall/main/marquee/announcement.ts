import { D } from '../../../core/config/D.ts';
import { wordFilter } from '../../../core/text/WordFilter.ts';
import type { Announcement } from '../../../core/wire/hall/users.ts';
import { escapeRich } from '../../../engine/text/richText.ts';

/** Returns the value for a placeholder in an announcement's template, or undefined to remove the placeholder. */
type ValueGetter = (attr: (string | number)[]) => string | number | undefined;

const value =
  (index: number): ValueGetter =>
  (attr) =>
    attr[index] ?? '';
/** Returns the player's name, in which bad words are masked. */
const playerName =
  (index: number): ValueGetter =>
  (attr) =>
    wordFilter.doString(`${attr[index] ?? ''}`);
const gameName =
  (index: number): ValueGetter =>
  (attr) =>
    D.gameInfo[attr[index]!]?.name ?? '';
const roomName =
  (index: number): ValueGetter =>
  (attr) => {
    const row = D.roomRule?.[attr[index]!];
    return row ? `${row.rulename}${row.roomname}` : '';
  };
/** Returns a value that may be missing. In that case, the placeholder is removed. */
const optionalValue =
  (index: number): ValueGetter =>
  (attr) =>
    attr[index] || undefined;

/** For each kind of announcement (`mtype`), the values that fill its placeholders, in their order. */
const GETTERS_BY_KIND: Record<number, ValueGetter[]> = {
  5: [],
  6: [playerName(0), gameName(1), value(2), value(3)],
  7: [playerName(0)],
  8: [playerName(0), optionalValue(1), optionalValue(2), optionalValue(3)],
  9: [playerName(0), optionalValue(1), optionalValue(2)],
  10: [value(0), roomName(1), value(2)],
  11: [playerName(0)],
  12: [playerName(0)],
  13: [playerName(0), optionalValue(1)],
  14: [playerName(0), optionalValue(1)],
  15: [playerName(0), optionalValue(1)],
};

export const isKnownKind = (kind: number): boolean => kind in GETTERS_BY_KIND;

/** Returns the text for the news bar. Placeholders are filled by position, so that no value can add another one. */
export function announcementText({ id, mtype: kind, attr: values }: Announcement): string {
  const getters = GETTERS_BY_KIND[kind] ?? [];
  const template = `${D.marquee[id]?.text1 ?? ''}`;
  const [start = '', ...rest] = template.split('{$}');

  let text = start;
  for (const [index, followingText] of rest.entries()) {
    text += placeholderText(getters[index], values ?? []) + followingText;
  }

  return text;
}

/** Returns the text for a placeholder. A placeholder for which the kind of announcement has no value stays. */
function placeholderText(getValue: ValueGetter | undefined, values: (string | number)[]): string {
  if (!getValue) return '{$}';

  const content = getValue(values);
  if (content === undefined) return '';
  return `<color=#ffec70 >${escapeRich(`${content}`)}</c>`;
}
