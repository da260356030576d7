import type { Picture } from '../../../engine/Picture.ts';
import { element, image } from '../../../ui/kit/elements/basic.ts';
import { buildNode, type NodeProps } from '../../../ui/kit/layout.ts';
import { CELL_HEIGHT, CELL_WIDTH } from '../rules/map.ts';

export const GRASS = '#9ad3a6';

/**
 * Number of cells from the middle of a street to its edge, and the positions of its paths. The paths run between the
 * houses, half a cell away from the centers of the cells.
 */
const STREET_RADIUS = 4.5;
const PATHS = [-1.5, 1.5];
const STEPS = Array.from({ length: 2 * STREET_RADIUS + 1 }, (_, index) => index - STREET_RADIUS);
const [WIDTH, HEIGHT] = [(2 * STREET_RADIUS + 2) * CELL_WIDTH, (2 * STREET_RADIUS + 2) * CELL_HEIGHT];

const FILES = [
  'town-ground',
  'town-ground-right',
  'town-ground-left',
  'town-ground-cross',
  'town-fence',
  'scene-tree-green',
  'scene-tree-blossom',
  'scene-bush',
  'scene-lotus',
] as const;
type Images = Record<(typeof FILES)[number], CanvasImageSource>;

/** Plants between the houses: their cell, drawing and width. */
const GARDENS = [
  { i: 3.3, j: -0.7, plant: 'scene-bush', width: 62 },
  { i: 2.4, j: 0.2, plant: 'scene-tree-green', width: 92 },
  { i: 3.4, j: 0.3, plant: 'scene-tree-blossom', width: 104 },
  { i: -0.6, j: -3.2, plant: 'scene-tree-blossom', width: 96 },
  { i: 0.5, j: -2.5, plant: 'scene-bush', width: 70 },
  { i: -3.4, j: -0.2, plant: 'scene-tree-green', width: 84 },
  { i: -2.6, j: 0.6, plant: 'scene-tree-green', width: 104 },
  { i: -3.3, j: 0.9, plant: 'scene-bush', width: 58 },
  { i: -0.9, j: 3.4, plant: 'scene-bush', width: 54 },
] as const;
/** Cell of the pond in one of the gardens, its rings from outside to inside, and its lotus flowers. */
const POND = {
  i: 0,
  j: 3,
  rings: [
    { radiusX: 104, radiusY: 50, color: '#7fb98d' },
    { radiusX: 98, radiusY: 46, color: '#e9dcc0' },
    { radiusX: 88, radiusY: 39, color: '#5fb7c4' },
    { radiusX: 76, radiusY: 31, color: '#84d3d6' },
  ],
  lotus: [
    { x: -34, y: 16, width: 44 },
    { x: 22, y: 2, width: 34 },
  ],
};

const cellCenter = (i: number, j: number) =>
  [WIDTH / 2 + (CELL_WIDTH * (i - j)) / 2, HEIGHT / 2 + (CELL_HEIGHT * (i + j)) / 2] as const;

/**
 * The ground has the shape of a diamond. To avoid large empty pictures, it is drawn in strips that are only as wide as
 * needed.
 */
const STRIP_COUNT = 8;
const STRIP_HEIGHT = HEIGHT / STRIP_COUNT;
/** How far fences and trees rise above the ground, and how far neighboring strips overlap, so that no gap shows. */
const [RISE, OVERLAP] = [40, 2];

/** The ground of a street: grass, gardens, and the paths to its houses. */
export const ground = (place: NodeProps) =>
  element(place, (node) => {
    for (const { picture, y } of strips) buildNode(image(picture, { at: [0, y], anchor: [0.5, 1] }), 'strip', node);
  });

const strips = Array.from({ length: STRIP_COUNT }, (_, index) => {
  const top = index * STRIP_HEIGHT;
  const width = stripWidth(top);

  // For each strip, the whole ground is painted, but moved so that only this part of it is inside the picture.
  const picture: Picture = {
    address: `town_ground://street/${index}`,
    width,
    height: STRIP_HEIGHT + OVERLAP,
    source: {
      files: FILES.map((name) => `/art/${name}.svg`),
      paint: (canvas, loadedImages) => {
        // The images have the same order as `FILES`.
        const images = Object.fromEntries(FILES.map((name, fileIndex) => [name, loadedImages[fileIndex]!])) as Images;
        canvas.translate((width - WIDTH) / 2, -top);
        paintGround(canvas, images);
      },
    },
  };

  return { picture, y: HEIGHT / 2 - top };
});

/**
 * Returns how wide a strip must be to contain its part of the ground, including the fences and trees that rise above
 * it.
 */
function stripWidth(top: number): number {
  // The diamond is widest in its middle, where two strips meet. So each strip is widest at the edge that is closer to it.
  const middle = HEIGHT / 2;
  const widestY = top < middle ? top + STRIP_HEIGHT : top;

  // From there, the diamond narrows to a tip at the top and at the bottom. Its sides are as steep as those of a cell.
  const halfHeight = (STREET_RADIUS + 0.5) * CELL_HEIGHT + RISE;
  const distanceFromTip = halfHeight - Math.abs(widestY - middle);
  const width = 2 * distanceFromTip * (CELL_WIDTH / CELL_HEIGHT);
  return Math.min(WIDTH, width);
}

function paintGround(canvas: CanvasRenderingContext2D, images: Images): void {
  paintPaths(canvas, images);
  paintPond(canvas, images);
  paintFences(canvas, images);

  const fromBackToFront = [...GARDENS].sort((a, b) => a.i + a.j - b.i - b.j);
  for (const { i, j, plant, width } of fromBackToFront) drawOnGround(canvas, images[plant], cellCenter(i, j), width);
}

function paintPaths(canvas: CanvasRenderingContext2D, images: Images): void {
  for (const i of STEPS) {
    for (const j of STEPS) {
      const [x, y] = cellCenter(i, j);
      canvas.drawImage(images[groundTile(i, j)], x - CELL_WIDTH / 2, y - CELL_HEIGHT / 2, CELL_WIDTH, CELL_HEIGHT);
    }
  }
}

/** Name of the drawing for a cell: grass, a path in one direction, or a crossing. */
function groundTile(i: number, j: number) {
  const hasPathToRight = PATHS.includes(j);
  const hasPathToLeft = PATHS.includes(i);
  if (hasPathToRight && hasPathToLeft) return 'town-ground-cross';
  if (hasPathToRight) return 'town-ground-right';
  return hasPathToLeft ? 'town-ground-left' : 'town-ground';
}

/** Draws an image so that the middle of its lower edge is at the given point. */
function drawOnGround(
  canvas: CanvasRenderingContext2D,
  image: CanvasImageSource,
  [x, y]: readonly [number, number],
  width: number,
) {
  const original = image as HTMLImageElement;
  const height = (width * original.height) / original.width;
  canvas.drawImage(image, x - width / 2, y - height, width, height);
}

function paintPond(canvas: CanvasRenderingContext2D, images: Images): void {
  const [pondX, pondY] = cellCenter(POND.i, POND.j);
  for (const { radiusX, radiusY, color } of POND.rings) {
    canvas.fillStyle = color;
    canvas.beginPath();
    canvas.ellipse(pondX, pondY, radiusX, radiusY, 0, 0, 2 * Math.PI);
    canvas.fill();
  }

  for (const { x, y, width } of POND.lotus) drawOnGround(canvas, images['scene-lotus'], [pondX + x, pondY + y], width);
}

/** Size of a fence's drawing, which has more pixels in the mini-game. */
const FENCE_SIZE = [80, 72] as const;
/** Where the first post of the fence touches the ground, in its drawing. */
const FENCE_POST = { x: 8, y: 34 };

/**
 * Draws the fences along the two sides behind the houses, with gaps for the paths. Each piece of a fence reaches from
 * the center of a cell to that of the next one.
 */
function paintFences(canvas: CanvasRenderingContext2D, images: Images): void {
  const fence = images['town-fence'];
  for (const cell of STEPS.slice(0, -1)) {
    const middleOfPiece = cell + 0.5;
    const blocksPath = PATHS.some((path) => Math.abs(middleOfPiece - path) < 0.9);
    if (blocksPath) continue;

    const [rightX, rightY] = cellCenter(cell, -STREET_RADIUS);
    canvas.drawImage(fence, rightX - FENCE_POST.x, rightY - FENCE_POST.y, ...FENCE_SIZE);

    // The same piece on the left side is the mirror image.
    const [leftX, leftY] = cellCenter(-STREET_RADIUS, cell);
    canvas.save();
    canvas.translate(leftX + FENCE_POST.x, leftY - FENCE_POST.y);
    canvas.scale(-1, 1);
    canvas.drawImage(fence, 0, 0, ...FENCE_SIZE);
    canvas.restore();
  }
}
