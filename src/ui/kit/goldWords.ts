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
  canvas.font = `400 ${size}px Title, sans-serif`;
  canvas.textAlign = 'center';
  canvas.textBaseline = 'middle';
  canvas.lineJoin = 'round';
  canvas.lineWidth = size * 0.3;
  canvas.strokeStyle = outlineColor;
  canvas.strokeText(text, x, y);

  const fill = canvas.createLinearGradient(0, y - size / 2, 0, y + size / 2);
  for (const [index, color] of ['#FFFDE8', '#FFE27A', '#FFB92E'].entries()) fill.addColorStop(index / 2, color);
  canvas.fillStyle = fill;
  canvas.fillText(text, x, y);
}
