import type { Run } from './layout.ts';
import type { Face } from './measure.ts';

const TAG = /<(\/?)(color|c|size|b|br)(?:=["']?([^"'>]*)["']?)?\s*\/?>/gi;
const ESCAPES: Record<string, string> = { '<': '&lt;', '>': '&gt;', '&': '&amp;' };
const COLOR = /^#(?:[0-9a-f]{3,4}|[0-9a-f]{6}|[0-9a-f]{8})$/i;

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
  const open: Open[] = [{ tag: '', face, color: null }];
  const runs: Run[] = [];
  let from = 0;
  const flush = (to: number) => {
    if (to > from)
      runs.push({ text: unescapeRich(text.slice(from, to)), face: open.at(-1)!.face, color: open.at(-1)!.color });
  };
  for (const match of text.matchAll(TAG)) {
    flush(match.index);
    from = match.index + match[0].length;
    const tag = match[2]!.toLowerCase().replace(/^c$/, 'color');
    if (tag === 'br') runs.push({ text: '\n', face: open.at(-1)!.face, color: null });
    else if (match[1]) close(open, tag);
    else open.push({ ...applyTag(open.at(-1)!, tag, (match[3] ?? '').trim()), tag });
  }
  flush(text.length);
  return runs.length ? runs : [{ text: '', face, color: null }];
}

function close(open: Open[], tag: string): void {
  const at = open.findLastIndex((each) => each.tag === tag);
  if (at > 0) open.splice(at, 1);
}

function applyTag(current: Open, tag: string, value: string): Open {
  if (tag === 'color') return { ...current, color: COLOR.test(value) ? value : current.color };
  if (tag === 'b') return { ...current, face: { ...current.face, weight: 700 } };
  return Number(value) > 0 ? { ...current, face: { ...current.face, size: Number(value) } } : current;
}
