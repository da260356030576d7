import type { LabelLook } from '../widgets/Label.ts';
import type { Line, TextBlock } from './layout.ts';
import { characters, charWidth, type Face } from './measure.ts';

const FAMILY = { text: 'Text', title: 'Title' } as const;

/** From the middle of a line down to the feet of its characters, as a part of the size. */
const BASELINE = { text: 0.365, title: 0.35 } as const;

/** How much closer than their room the characters of a font stand, as a part of the size. */
const CLOSER = { text: 0, title: 0.08 } as const;

/** How far the hard copy lies below, as a part of the size. */
const SHADOW = 0.07;

/** Where the colours of a gradient begin and end above the feet of the characters, as parts of the size. */
const COLORS = { from: 0.7, to: 0.06 } as const;

export function cssFont({ font, weight, size }: Face): string {
  return `${font === 'title' ? 400 : weight} ${size}px ${FAMILY[font]}, "Noto Sans CJK SC", sans-serif`;
}

/** Room that outlines and the hard copy take around a text. */
export function textMargin(look: LabelLook): number {
  const lines = look.outline ? look.outlineWidth / 2 : 0;
  return Math.ceil(lines + (look.shadow ? look.fontSize * SHADOW : 0) + look.fontSize * 0.2);
}

/** Paints a laid-out text into a box of that size, y down; a text that doesn't fit reaches over its edges. */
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
  const outline = (part: Spot, color: string, y = part.y) => {
    // It grows and shrinks with its characters.
    canvas.lineWidth = (look.outlineWidth * part.face.size) / look.fontSize;
    canvas.strokeStyle = color;
    canvas.font = cssFont(part.face);
    for (const { text, x } of part.glyphs) canvas.strokeText(text, part.x + x, y);
  };
  const fill = (part: Spot, color: string | CanvasGradient, y = part.y) => {
    canvas.fillStyle = color;
    canvas.font = cssFont(part.face);
    for (const { text, x } of part.glyphs) canvas.fillText(text, part.x + x, y);
  };
  // All outlines lie below all characters, or the next character would cut into the one before.
  if (look.shadow) {
    for (const part of parts) {
      const y = part.y + part.face.size * SHADOW;
      if (look.outline) outline(part, look.shadow, y);
      fill(part, look.shadow, y);
    }
  }
  if (look.outline) for (const part of parts) outline(part, look.outline);
  for (const part of parts) {
    fill(part, part.color ?? (look.colors ? gradient(canvas, look.colors, part) : look.color));
  }
}

interface Glyph {
  text: string;
  /** Its middle, from the left end of the line. */
  x: number;
}

interface Spot {
  face: Face;
  color: string | null;
  /** The left end of the line, and the feet of the characters. */
  x: number;
  y: number;
  glyphs: Glyph[];
}

function placeParts(look: LabelLook, block: TextBlock, width: number, height: number): Spot[] {
  const spots: Spot[] = [];
  let top = { top: 0, middle: (height - block.height) / 2, bottom: height - block.height }[look.upright];
  for (const line of block.lines) {
    const { glyphs, width: drawn } = placeGlyphs(line);
    const x = { left: 0, center: (width - drawn) / 2, right: width - drawn }[look.align];
    line.parts.forEach(({ face, color }, i) => {
      spots.push({ face, color, x, y: top + line.height / 2 + face.size * BASELINE[face.font], glyphs: glyphs[i]! });
    });
    top += line.height;
  }
  return spots;
}

/**
 * Each character stands in the middle of its own room: the fonts have other widths for some, pull neighbouring signs
 * together, and may not have arrived yet.
 */
function placeGlyphs({ parts }: Line): { glyphs: Glyph[][]; width: number } {
  let end = 0;
  const glyphs = parts.map(({ text, face }) => {
    const placed: Glyph[] = [];
    for (const char of characters(text)) {
      const room = charWidth(char, face) - (char > '~' ? face.size * CLOSER[face.font] : 0);
      const last = placed.at(-1);
      if (char === '—' && last?.text.endsWith(char)) {
        // Two dashes are one line.
        last.text += char;
        last.x += room / 2;
      } else {
        placed.push({ text: char, x: end + room / 2 });
      }
      end += room;
    }
    return placed;
  });
  return { glyphs, width: end };
}

/** From the top to the feet of the characters, in every line anew. */
function gradient(canvas: CanvasRenderingContext2D, colors: readonly string[], { y, face }: Spot): CanvasGradient {
  const fill = canvas.createLinearGradient(0, y - face.size * COLORS.from, 0, y - face.size * COLORS.to);
  colors.forEach((color, i) => {
    fill.addColorStop(i / Math.max(1, colors.length - 1), color);
  });
  return fill;
}
