import { FONT_WIDTHS } from './fontWidths.ts';

export type Font = 'text' | 'title';
export type Weight = 500 | 700 | 900;

/** What decides how much room a text takes. */
export interface Face {
  font: Font;
  weight: Weight;
  size: number;
  /** Added behind every character. */
  spacing: number;
}

const FIRST = 32;

/**
 * Letters, digits and signs have the widths of their font, every other character one em. So a text is as wide in a
 * test as on every screen, whatever fonts are there.
 */
export function charWidth(char: string, { font, weight, size, spacing }: Face): number {
  const table = FONT_WIDTHS[font === 'title' ? 'title' : weight];
  return ((table[char.charCodeAt(0) - FIRST] ?? 1000) / 1000) * size + spacing;
}

export function textWidth(text: string, face: Face): number {
  let width = 0;
  for (const char of text) width += charWidth(char, face);
  return width;
}

/** As much of the text as fits, with an ellipsis where something was left out. */
export function cutText(text: string, width: number, face: Face): string {
  if (textWidth(text, face) <= width) return text;
  let left = width - charWidth('…', face);
  let end = 0;
  for (const char of text) {
    left -= charWidth(char, face);
    if (left < 0) break;
    end += char.length;
  }
  return `${text.slice(0, end)}…`;
}
