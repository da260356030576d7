import type { Face } from '../text/measure.ts';

/** The name of each font's family, which the platform reads from its file. */
export const families: Record<string, string | undefined> = {};

/** Fonts in the order in which they are tried. The heaviest one only has the characters of amounts. */
const FONTS = {
  title: ['title-400', 'text-900', 'text-700'],
  500: ['text-500'],
  700: ['text-700'],
  900: ['text-900', 'text-700'],
} as const;

/** Returns the font in the form that a canvas needs. */
export function cssFont({ font, weight, size }: Omit<Face, 'spacing'>): string {
  const names = FONTS[font === 'title' ? font : weight].flatMap((name) => families[name] ?? []);
  const quotedNames = names.map((name) => `"${name}"`);
  return `${size}px ${[...quotedNames, 'sans-serif'].join(', ')}`;
}
