import type { Run } from './layout.ts';
import type { Face } from './measure.ts';

const TAG = /<(\/?)(color|c|size|b|br)(?:=["']?([^"'>]*)["']?)?\s*\/?>/gi;
const ESCAPES: Record<string, string> = { '<': '&lt;', '>': '&gt;', '&': '&amp;' };
const ESCAPED_SIGNS: Record<string, string> = { '&lt;': '<', '&gt;': '>', '&amp;': '&' };
const COLOR_PATTERN = /^#(?:[0-9a-f]{3,4}|[0-9a-f]{6}|[0-9a-f]{8})$/i;

/** Escapes names and other external texts, so that anything that looks like a tag is shown as text. */
export function escapeRich(text: string): string {
  return text.replace(/[<>&]/g, (sign) => ESCAPES[sign]!);
}

function unescapeRich(text: string): string {
  return text.replace(/&(?:lt|gt|amp);/g, (escapedSign) => ESCAPED_SIGNS[escapedSign]!);
}

/** An opening or closing tag in a text. */
interface Tag {
  name: string;
  value: string;
  isClosing: boolean;
}

/** A tag that hasn't been closed yet, and how the text inside it looks. */
interface Open {
  tag: string;
  face: Face;
  color: string | null;
}

/**
 * Parses text with `<color=#…>`, `<size=…>`, `<b>` and `<br>`; `</c>` closes a color, too. Unknown tags are shown as
 * text.
 */
export function parseRich(text: string, face: Face): Run[] {
  // The first entry stands for text outside of all tags.
  const openTags: Open[] = [{ tag: '', face, color: null }];
  const runs: Run[] = [];

  for (const part of splitAtTags(text)) {
    const current = openTags.at(-1)!;
    if (typeof part === 'string') runs.push({ text: unescapeRich(part), face: current.face, color: current.color });
    else if (part.name === 'br') runs.push({ text: '\n', face: current.face, color: null });
    else if (part.isClosing) closeTag(openTags, part.name);
    else openTags.push({ ...applyTag(current, part.name, part.value), tag: part.name });
  }

  return runs.length ? runs : [{ text: '', face, color: null }];
}

/** Returns the tags of a text and the pieces of text between them, in their order. */
function splitAtTags(text: string): (string | Tag)[] {
  const parts: (string | Tag)[] = [];
  let lastTagEnd = 0;
  for (const match of text.matchAll(TAG)) {
    const [wholeTag, slash, name = '', value = ''] = match;
    parts.push(text.slice(lastTagEnd, match.index));
    lastTagEnd = match.index + wholeTag.length;

    // "c" is short for "color".
    const fullName = name.toLowerCase().replace(/^c$/, 'color');
    parts.push({ name: fullName, value: value.trim(), isClosing: slash === '/' });
  }

  parts.push(text.slice(lastTagEnd));
  return parts.filter((part) => part !== '');
}

/** Closes the innermost tag of this name, if there is one. */
function closeTag(openTags: Open[], tag: string): void {
  const tagIndex = openTags.findLastIndex((openTag) => openTag.tag === tag);
  if (tagIndex > 0) openTags.splice(tagIndex, 1);
}

/** Returns the style inside a tag. Invalid values change nothing. */
function applyTag(current: Open, tag: string, value: string): Open {
  if (tag === 'color') return { ...current, color: COLOR_PATTERN.test(value) ? value : current.color };
  if (tag === 'b') return { ...current, face: { ...current.face, weight: 700 } };

  const size = Number(value);
  return size > 0 ? { ...current, face: { ...current.face, size } } : current;
}
