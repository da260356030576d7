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

/** Text that begins with a letter of another alphabet, such as Cyrillic or Arabic, or with an accented Latin letter. */
const OTHER_LETTER_PATTERN = /^(?![×÷])[\u00c0-\u10ff\u1200-\u1fff]/;
/** Average width of these letters, in thousandths of the font size. */
const OTHER_LETTER_WIDTH = 600;

/** Splits a text into what a reader sees as single characters. */
export function characters(text: string): readonly string[] {
  return text.match(CHARACTER_PATTERN) ?? [];
}

/** Whether a text begins with a letter that is neither Chinese nor one of the 26 Latin letters. */
export const startsWithOtherLetter = (text: string): boolean => OTHER_LETTER_PATTERN.test(text);

/**
 * Returns the width of a character. Letters, digits and punctuation have the widths of their font, and letters of other
 * alphabets an average width. Every other character is as wide as the font size. This makes a text equally wide in
 * tests and on every screen, whatever fonts have loaded.
 */
export function charWidth(char: string, { font, weight, size, spacing }: Face): number {
  const widths = FONT_WIDTHS[font === 'title' ? 900 : weight];
  const knownWidth = widths[char.charCodeAt(0) - FIRST_CHAR_CODE];
  const widthInThousandths = knownWidth ?? (startsWithOtherLetter(char) ? OTHER_LETTER_WIDTH : 1000);
  return (widthInThousandths / 1000) * size + spacing;
}

export function textWidth(text: string, face: Face): number {
  return characters(text).reduce((width, char) => width + charWidth(char, face), 0);
}
