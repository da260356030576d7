import { FONT_WIDTHS } from './fontWidths.ts';

export type Font = 'text' | 'title';
export type Weight = 500 | 700 | 900;

/** Everything that determines how wide a character is. */
export interface Face {
  font: Font;
  weight: Weight;
  size: number;
  /** Space that is added to every character, half of it on each side. */
  spacing: number;
}

const FIRST_CHAR_CODE = 32;

/** Flags, joined emoji and letters with combining marks consist of several code points but count as one character. */
const CHARACTER_PATTERN = /\p{RI}{2}|.(?:\u200d.|[\p{M}\p{EMod}])*/gsu;

/** Splits a text into what a reader sees as single characters. */
export function characters(text: string): readonly string[] {
  return text.match(CHARACTER_PATTERN) ?? [];
}

/**
 * Returns the width of a character. Letters, digits and punctuation have the widths of their font, every other
 * character is as wide as the font size. This makes a text equally wide in tests and on every screen, whatever fonts
 * have loaded.
 */
export function charWidth(char: string, { font, weight, size, spacing }: Face): number {
  const widths = FONT_WIDTHS[font === 'title' ? 900 : weight];
  const widthInThousandths = widths[char.charCodeAt(0) - FIRST_CHAR_CODE] ?? 1000;
  return (widthInThousandths / 1000) * size + spacing;
}

export function textWidth(text: string, face: Face): number {
  return characters(text).reduce((width, char) => width + charWidth(char, face), 0);
}
