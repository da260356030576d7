import { D } from '../../../core/config/D.ts';
import { wordFilter } from '../../../core/text/WordFilter.ts';
import type { Announcement } from '../../../core/wire/hall/users.ts';
import { escapeRich } from '../../../engine/text/richText.ts';

declare module '../../../core/config/D.ts' {
  interface Tables {
    /** Templates of announcements. */
    marquee: { id: number; text1: string };
  }
}

type Value = string | number | undefined;

/** Returns the text for a value in an announcement, or undefined to remove the value's placeholder. */
type Formatter = (value: Value) => Value;

const plain: Formatter = (value) => value ?? '';
/** The placeholder is removed if the value is missing, empty or 0. */
const optional: Formatter = (value) => value || undefined;
/** Masks bad words in the player's name. */
const playerName: Formatter = (name) => wordFilter.doString(`${name ?? ''}`);
const gameName: Formatter = (gameId) => D.gameInfo[gameId!]?.name ?? '';
const roomName: Formatter = (roomId) => {
  const room = D.roomRule?.[roomId!];
  return room ? `${room.rulename}${room.roomname}` : '';
};

/** For each kind of announcement (`mtype`), how its values are shown. The first value fills the first placeholder. */
const FORMATTERS_BY_KIND: Record<number, Formatter[]> = {
  5: [],
  6: [playerName, gameName, plain, plain],
  7: [playerName],
  8: [playerName, optional, optional, optional],
  9: [playerName, optional, optional],
  10: [plain, roomName, plain],
  11: [playerName],
  12: [playerName],
  13: [playerName, optional],
  14: [playerName, optional],
  15: [playerName, optional],
};

export const isKnownKind = (kind: number): boolean => kind in FORMATTERS_BY_KIND;

/** Returns the text for the news bar. Placeholders are filled by position, so that no value can add another one. */
export function announcementText({ id, mtype: kind, attr: values }: Announcement): string {
  const formatters = FORMATTERS_BY_KIND[kind] ?? [];
  const template = `${D.marquee[id]?.text1 ?? ''}`;
  const [start = '', ...rest] = template.split('{$}');

  let text = start;
  for (const [index, followingText] of rest.entries()) {
    text += placeholderText(formatters[index], values?.[index]) + followingText;
  }

  return text;
}

/** Returns the text for a placeholder. A placeholder for which the kind of announcement has no value stays. */
function placeholderText(format: Formatter | undefined, value: Value): string {
  if (!format) return '{$}';

  const content = format(value);
  if (content === undefined) return '';
  return `<color=#ffec70 >${escapeRich(`${content}`)}</c>`;
}
