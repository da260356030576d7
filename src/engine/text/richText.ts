import type { Run } from './layout.ts';
import type { Face } from './measure.ts';

const TAG = /<(\/?)(color|c|size|b|br)(?:=["']?([^"'>]*)["']?)?\s*\/?>/gi;
const ESCAPES: Record<string, string> = { '<': '&lt;', '>': '&gt;', '&': '&amp;' };
const COLOR_PATTERN = /^#(?:[0-9a-f]{3,4}|[0-9a-f]{6}|[0-9a-f]{8})$/i;

/** Escapes names and other external texts, so that anything that looks like a tag is shown as text. */
export function escapeRich(text: string): string {
  return text.replace(/[<>&]/g, (sign) => ESCAPES[sign]!);
}

function unescapeRich(text: string): string {
  return text.replace(/&(lt|gt|amp);/g, (_all, name) => ({ lt: '<', gt: '>', amp: '&' })[name as 'lt']);
}

interface Open {
  tag: string;
  face: Face;
  color: string | null;
}

/**
 * Parses text with `<color=#…>`, `<size=…>`, `<b>` and `<br>`; `</c>` closes a colour, too. Unknown tags are shown as
 * text.
 */
export function parseRich(text: string, face: Face): Run[] {
  const openTags: Open[] = [{ tag: '', face, color: null }];
  const runs: Run[] = [];
  let textStart = 0;
  const addRun = (to: number) => {
    if (to > textStart)
      runs.push({
        text: unescapeRich(text.slice(textStart, to)),
        face: openTags.at(-1)!.face,
        color: openTags.at(-1)!.color,
      });
  };
  for (const match of text.matchAll(TAG)) {
    addRun(match.index);
    textStart = match.index + match[0].length;
    const tag = match[2]!.toLowerCase().replace(/^c$/, 'color');
    if (tag === 'br') runs.push({ text: '\n', face: openTags.at(-1)!.face, color: null });
    else if (match[1]) closeTag(openTags, tag);
    else openTags.push({ ...applyTag(openTags.at(-1)!, tag, (match[3] ?? '').trim()), tag });
  }
  addRun(text.length);
  return runs.length ? runs : [{ text: '', face, color: null }];
}

function closeTag(openTags: Open[], tag: string): void {
  const tagIndex = openTags.findLastIndex((openTag) => openTag.tag === tag);
  if (tagIndex > 0) openTags.splice(tagIndex, 1);
}

function applyTag(current: Open, tag: string, value: string): Open {
  if (tag === 'color') return { ...current, color: COLOR_PATTERN.test(value) ? value : current.color };
  if (tag === 'b') return { ...current, face: { ...current.face, weight: 700 } };
  return Number(value) > 0 ? { ...current, face: { ...current.face, size: Number(value) } } : current;
}
