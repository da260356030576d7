import type { Face } from './measure.ts';

const FONT_FAMILY = { text: 'Text', title: 'Title' } as const;

/** Returns the font in the form that CSS and a canvas need. */
export function cssFont({ font, weight, size }: Omit<Face, 'spacing'>): string {
  // The font for titles only exists in this weight.
  const cssWeight = font === 'title' ? 400 : weight;
  return `${cssWeight} ${size}px ${FONT_FAMILY[font]}, "Noto Sans CJK SC", sans-serif`;
}
