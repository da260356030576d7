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
  /** Adds a piece of the text that contains no tags, with the look that the open tags give it. */
  const addRun = (piece: string) => {
    if (!piece) return;
    const { face: currentFace, color } = openTags.at(-1)!;
    runs.push({ text: unescapeRich(piece), face: currentFace, color });
  };

  let lastTagEnd = 0;
  for (const match of text.matchAll(TAG)) {
    const [wholeTag, slash, name = '', value = ''] = match;
    addRun(text.slice(lastTagEnd, match.index));
    lastTagEnd = match.index + wholeTag.length;

    // "c" is short for "color".
    const tag = name.toLowerCase().replace(/^c$/, 'color');
    const innermostTag = openTags.at(-1)!;
    if (tag === 'br') runs.push({ text: '\n', face: innermostTag.face, color: null });
    else if (slash) closeTag(openTags, tag);
    else openTags.push({ ...applyTag(innermostTag, tag, value.trim()), tag });
  }

  addRun(text.slice(lastTagEnd));

  return runs.length ? runs : [{ text: '', face, color: null }];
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
