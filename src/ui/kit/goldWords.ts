import { cssFont } from '../../engine/text/cssFont.ts';
import type { Canvas } from './brush.ts';

/** Draws golden letters on a banner, centered on a point. */
export function drawGoldText(
  canvas: Canvas,
  text: string,
  x: number,
  y: number,
  size: number,
  outlineColor: string,
): void {
  canvas.font = cssFont({ font: 'title', weight: 500, size });
  canvas.textAlign = 'center';
  canvas.textBaseline = 'middle';

  // Half of the outline is covered by the letters, which are drawn on top of it.
  canvas.lineJoin = 'round';
  canvas.lineWidth = size * 0.3;
  canvas.strokeStyle = outlineColor;
  canvas.strokeText(text, x, y);

  const gold = canvas.createLinearGradient(0, y - size / 2, 0, y + size / 2);
  gold.addColorStop(0, '#FFFDE8');
  gold.addColorStop(0.5, '#FFE27A');
  gold.addColorStop(1, '#FFB92E');
  canvas.fillStyle = gold;
  canvas.fillText(text, x, y);
}
