import type { LabelLook } from '../widgets/Label.ts';
import { cssFont } from './cssFont.ts';
import type { Line, TextBlock } from './layout.ts';
import { characters, charWidth, type Face, startsWithOtherLetter } from './measure.ts';

/** Distance from the middle of a line down to the baseline of its text, as a fraction of the font size. */
const BASELINE = { text: 0.365, title: 0.35 } as const;

/** By how much characters beyond ASCII are moved closer together, as a fraction of the font size. */
const TIGHTENING = { text: 0, title: 0.08 } as const;

/** How far the hard shadow is below the text, as a fraction of the font size. */
const SHADOW_OFFSET = 0.07;

/** Where a gradient starts and ends above the baseline, as fractions of the font size. */
const GRADIENT = { from: 0.7, to: 0.06 } as const;

/** Returns how much space is needed around a text for its outline and shadow. */
export function textMargin(look: LabelLook): number {
  const outline = look.outline ? look.outlineWidth / 2 : 0;
  const shadow = look.shadow ? look.fontSize * SHADOW_OFFSET : 0;
  const reserve = look.fontSize * 0.2;
  return Math.ceil(outline + shadow + reserve);
}

/**
 * Paints a laid-out text into a box of the given size, with y pointing down. A text that doesn't fit extends beyond the
 * box.
 */
export function paintText(
  canvas: CanvasRenderingContext2D,
  look: LabelLook,
  block: TextBlock,
  width: number,
  height: number,
): void {
  canvas.textBaseline = 'alphabetic';
  canvas.textAlign = 'center';
  canvas.lineJoin = 'round';

  const parts = placeParts(look, block, width, height);
  const outline = (part: PlacedPart, color: string, y = part.y) => {
    // The outline scales with the characters.
    canvas.lineWidth = (look.outlineWidth * part.face.size) / look.fontSize;
    canvas.strokeStyle = color;
    canvas.font = cssFont(part.face);
    for (const { text, x } of part.glyphs) canvas.strokeText(text, part.x + x, y);
  };

  const fill = (part: PlacedPart, color: string | CanvasGradient, y = part.y) => {
    canvas.fillStyle = color;
    canvas.font = cssFont(part.face);
    for (const { text, x } of part.glyphs) canvas.fillText(text, part.x + x, y);
  };

  // All outlines are painted before any characters, otherwise an outline would cover part of the character before it.
  if (look.shadow) {
    for (const part of parts) {
      const y = part.y + part.face.size * SHADOW_OFFSET;
      if (look.outline) outline(part, look.shadow, y);
      fill(part, look.shadow, y);
    }
  }

  if (look.outline) {
    for (const part of parts) outline(part, look.outline);
  }

  for (const part of parts) {
    // A part of a text with tags may have a color of its own.
    if (part.color !== null) fill(part, part.color);
    else if (look.colors) fill(part, gradient(canvas, look.colors, part));
    else fill(part, look.color);
  }
}

/** A character, or several that are painted together. */
interface Glyph {
  text: string;
  /** The middle of the glyph, measured from the left end of the line. */
  x: number;
}

interface PlacedPart {
  face: Face;
  color: string | null;
  /** The left end of the line, and the baseline. */
  x: number;
  y: number;
  glyphs: Glyph[];
}

/** Returns where each part of a text is painted in a box of the given size. */
function placeParts(look: LabelLook, block: TextBlock, width: number, height: number): PlacedPart[] {
  const placedParts: PlacedPart[] = [];
  const freeHeight = height - block.height;
  let top = { top: 0, middle: freeHeight / 2, bottom: freeHeight }[look.upright];

  for (const line of block.lines) {
    const { glyphs, width: drawnWidth } = placeGlyphs(line);
    const freeWidth = width - drawnWidth;
    const x = { left: 0, center: freeWidth / 2, right: freeWidth }[look.align];

    for (const [index, { face, color }] of line.parts.entries()) {
      const baseline = top + line.height / 2 + face.size * BASELINE[face.font];
      placedParts.push({ face, color, x, y: baseline, glyphs: glyphs[index]! });
    }

    top += line.height;
  }

  return placedParts;
}

/**
 * Places each character on its own if possible, in the middle of the width that was computed for it. If the browser
 * placed them, a text could get wider or narrower than computed, for example while its font is still loading.
 */
function placeGlyphs({ parts }: Line): { glyphs: Glyph[][]; width: number } {
  /** The width of all characters so far. */
  let lineWidth = 0;

  const glyphs = parts.map(({ text, face }) => {
    const placedGlyphs: Glyph[] = [];
    for (const char of characters(text)) {
      // Chinese characters in titles are moved a little closer together.
      const isAscii = char <= '~';
      const tightening = isAscii ? 0 : face.size * TIGHTENING[face.font];
      const width = charWidth(char, face) - tightening;

      const previousGlyph = placedGlyphs.at(-1);
      if (previousGlyph && isPaintedWith(previousGlyph.text, char)) {
        previousGlyph.text += char;
        previousGlyph.x += width / 2;
      } else {
        placedGlyphs.push({ text: char, x: lineWidth + width / 2 });
      }

      lineWidth += width;
    }

    return placedGlyphs;
  });

  return { glyphs, width: lineWidth };
}

/**
 * Whether a character has to be painted together with the text before it. Dashes in a row form one continuous line. In
 * other alphabets, letters may be connected or written from right to left, which only the browser can do.
 */
function isPaintedWith(previousText: string, char: string): boolean {
  if (char === '—') return previousText.endsWith(char);
  return startsWithOtherLetter(previousText) && (char === ' ' || startsWithOtherLetter(char));
}

/** Creates a gradient from the top of the characters to their baseline, separately for each line. */
function gradient(
  canvas: CanvasRenderingContext2D,
  colors: readonly string[],
  { y, face }: PlacedPart,
): CanvasGradient {
  const top = y - face.size * GRADIENT.from;
  const bottom = y - face.size * GRADIENT.to;
  const fill = canvas.createLinearGradient(0, top, 0, bottom);

  // Distributes the colors evenly: the first one is at 0, the last one at 1.
  const lastIndex = Math.max(1, colors.length - 1);
  for (const [index, color] of colors.entries()) fill.addColorStop(index / lastIndex, color);

  return fill;
}
