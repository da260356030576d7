import type { LabelLook } from '../widgets/Label.ts';
import type { Placed, TextBlock } from './layout.ts';
import type { Face } from './measure.ts';

export const FAMILY = { text: 'Text', title: 'Title' } as const;

/** From the middle of a line down to the feet of its characters, as a part of the size. */
const BASELINE = { text: 0.365, title: 0.35 } as const;

/** How far the hard copy lies below, as a part of the size. */
const SHADOW = 0.07;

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
  canvas.fontKerning = 'none';
  canvas.lineJoin = 'round';
  canvas.lineWidth = look.outlineWidth;
  const top = { top: 0, middle: (height - block.height) / 2, bottom: height - block.height }[look.upright];
  const parts = placeParts(look, block, width, top);
  // All outlines lie below all characters, or the next character would cut into the one before.
  if (look.shadow) {
    for (const part of parts) {
      const y = part.y + part.face.size * SHADOW;
      if (look.outline) stroke(canvas, part, y, look.shadow);
      fill(canvas, part, y, look.shadow);
    }
  }
  if (look.outline) for (const part of parts) stroke(canvas, part, part.y, look.outline);
  const gradient = look.colors && spread(canvas, look.colors, top, block.height);
  for (const part of parts) fill(canvas, part, part.y, gradient ?? part.color ?? look.color);
}

interface Spot extends Placed {
  y: number;
}

function placeParts(look: LabelLook, block: TextBlock, width: number, top: number): Spot[] {
  const spots: Spot[] = [];
  let y = top;
  for (const line of block.lines) {
    const left = { left: 0, center: (width - line.width) / 2, right: width - line.width }[look.align];
    for (const part of line.parts) {
      spots.push({ ...part, x: left + part.x, y: y + line.height / 2 + part.face.size * BASELINE[part.face.font] });
    }
    y += line.height;
  }
  return spots;
}

function stroke(canvas: CanvasRenderingContext2D, part: Spot, y: number, color: string): void {
  setFace(canvas, part.face);
  canvas.strokeStyle = color;
  canvas.strokeText(part.text, part.x, y);
}

function fill(canvas: CanvasRenderingContext2D, part: Spot, y: number, color: string | CanvasGradient): void {
  setFace(canvas, part.face);
  canvas.fillStyle = color;
  canvas.fillText(part.text, part.x, y);
}

function setFace(canvas: CanvasRenderingContext2D, face: Face): void {
  canvas.font = cssFont(face);
  canvas.letterSpacing = `${face.spacing}px`;
}

/** The colours cover the characters, not the room between lines. */
function spread(
  canvas: CanvasRenderingContext2D,
  colors: readonly string[],
  top: number,
  height: number,
): CanvasGradient {
  const gradient = canvas.createLinearGradient(0, top + height * 0.18, 0, top + height * 0.82);
  colors.forEach((color, i) => {
    gradient.addColorStop(i / Math.max(1, colors.length - 1), color);
  });
  return gradient;
}
