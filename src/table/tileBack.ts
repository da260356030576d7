import type { Picture } from '../engine/Picture.ts';
import { begonia } from '../ui/kit/brush.ts';

const [WIDTH, HEIGHT] = [300, 410];
const LINE_COLOR = 'rgba(0, 48, 34, 0.3)';

/** The back of the tiles, with carved begonias. The jade color comes from the material's light. */
export const tileBack: Picture = { address: 'tile back', width: WIDTH, height: HEIGHT, source: paintTileBack };

function paintTileBack(canvas: CanvasRenderingContext2D): void {
  // Background, from white to green.
  const background = canvas.createLinearGradient(0, 0, 60, HEIGHT);
  background.addColorStop(0, '#FFFFFF');
  background.addColorStop(0.45, '#E2EEE8');
  background.addColorStop(1, '#A9C4BC');
  canvas.fillStyle = background;
  canvas.fillRect(0, 0, WIDTH, HEIGHT);

  // Frame.
  const margin = 34;
  canvas.strokeStyle = LINE_COLOR;
  canvas.lineWidth = 5;
  canvas.beginPath();
  canvas.roundRect(margin, margin, WIDTH - 2 * margin, HEIGHT - 2 * margin, 20);
  canvas.stroke();

  // Small flowers.
  canvas.lineWidth = 3;
  for (const [x, y] of smallFlowerPositions()) canvas.stroke(new Path2D(begonia(x, y, 17)));

  // Large flower with a white center.
  const largeFlower = new Path2D(begonia(WIDTH / 2, HEIGHT / 2, 52));
  canvas.lineWidth = 6;
  canvas.fillStyle = 'rgba(0, 48, 34, 0.22)';
  canvas.fill(largeFlower);
  canvas.stroke(largeFlower);
  canvas.fillStyle = '#FFFFFF';
  canvas.fill(new Path2D(begonia(WIDTH / 2, HEIGHT / 2, 20)));

  // The sides of the tile take their color from this corner.
  canvas.fillRect(0, 0, 10, 10);
}

/**
 * Positions of the small begonias, in alternating rows of four and three, with room for the large one in the middle.
 */
function smallFlowerPositions(): [number, number][] {
  const [columnWidth, rowHeight] = [56, 62];
  const largeFlowerRadius = 60;
  const positions: [number, number][] = [];

  for (let row = 0; row < 5; row++) {
    const columns = row % 2 === 0 ? 4 : 3;
    for (let column = 0; column < columns; column++) {
      // Measured from the middle of the tile.
      const x = (column - (columns - 1) / 2) * columnWidth;
      const y = (row - 2) * rowHeight;
      const isFree = Math.hypot(x, y) >= largeFlowerRadius;
      if (isFree) positions.push([WIDTH / 2 + x, HEIGHT / 2 + y]);
    }
  }

  return positions;
}
