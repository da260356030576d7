import type { Picture } from '../../../engine/Picture.ts';
import { element, image } from '../../../ui/kit/elements/basic.ts';
import { buildNode, type NodeProps } from '../../../ui/kit/layout.ts';
import { CELL_HEIGHT, CELL_WIDTH } from '../rules/map.ts';

export const GRASS = '#9ad3a6';
/** Background colour until a town can be drawn. It is between the colours of the grass by day and by night. */
export const MEADOW = '#7CA99A';

/**
 * Number of cells from the middle of a street to its edge, and the positions of its paths. The paths run between the
 * houses, half a cell away from the cells' centres.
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
  [3.3, -0.7, 'scene-bush', 62],
  [2.4, 0.2, 'scene-tree-green', 92],
  [3.4, 0.3, 'scene-tree-blossom', 104],
  [-0.6, -3.2, 'scene-tree-blossom', 96],
  [0.5, -2.5, 'scene-bush', 70],
  [-3.4, -0.2, 'scene-tree-green', 84],
  [-2.6, 0.6, 'scene-tree-green', 104],
  [-3.3, 0.9, 'scene-bush', 58],
  [-0.9, 3.4, 'scene-bush', 54],
] as const;
/** Position of the pond in one of the gardens, and its lotus flowers. */
const POND = {
  at: [0, 3],
  lotus: [
    [-34, 4, 44],
    [22, -10, 34],
  ],
} as const;

const cellCenter = (i: number, j: number) =>
  [WIDTH / 2 + (CELL_WIDTH * (i - j)) / 2, HEIGHT / 2 + (CELL_HEIGHT * (i + j)) / 2] as const;

/**
 * The ground has the shape of a diamond. To avoid large empty pictures, it is drawn in strips that are only as wide as
 * needed.
 */
const STRIP_COUNT = 8;
const STRIP_HEIGHT = HEIGHT / STRIP_COUNT;
/**
 * How far fences and trees rise above the ground, and how far each strip overlaps the one before it, so that no gap
 * shows.
 */
const [RISE, OVERLAP] = [40, 2];

/** The ground of a street: grass, gardens, and the paths to its houses. */
export const ground = (place: NodeProps) =>
  element(place, (node) => {
    for (const { picture, y } of strips) buildNode(image(picture, { at: [0, y], anchor: [0.5, 1] }), 'strip', node);
  });

const strips = Array.from({ length: STRIP_COUNT }, (_, index) => {
  const top = index * STRIP_HEIGHT;
  const fromMiddle = Math.max(0, Math.max(top - HEIGHT / 2, HEIGHT / 2 - top - STRIP_HEIGHT));
  const width = Math.min(
    WIDTH,
    2 * (CELL_WIDTH / CELL_HEIGHT) * ((STREET_RADIUS + 0.5) * CELL_HEIGHT + RISE - fromMiddle),
  );
  const picture: Picture = {
    address: `town_ground://street/${index}`,
    width,
    height: STRIP_HEIGHT + OVERLAP,
    source: {
      files: FILES.map((name) => `/art/${name}.svg`),
      paint: (canvas, loadedImages) => {
        canvas.translate((width - WIDTH) / 2, -top);
        paintGround(canvas, Object.fromEntries(FILES.map((name, index) => [name, loadedImages[index]!])) as Images);
      },
    },
  };
  return { picture, y: HEIGHT / 2 - top };
});

function paintGround(canvas: CanvasRenderingContext2D, images: Images): void {
  paintPaths(canvas, images);
  paintPond(canvas, images);
  paintFences(canvas, images);
  for (const [i, j, name, width] of [...GARDENS].sort((a, b) => a[0] + a[1] - b[0] - b[1]))
    drawOnGround(canvas, images[name], cellCenter(i, j), width);
}

function paintPaths(canvas: CanvasRenderingContext2D, images: Images): void {
  for (const i of STEPS) {
    for (const j of STEPS) {
      const [right, left] = [PATHS.includes(j), PATHS.includes(i)];
      const path = right && left ? '-cross' : right ? '-right' : left ? '-left' : '';
      const [x, y] = cellCenter(i, j);
      canvas.drawImage(images[`town-ground${path}`], x - CELL_WIDTH / 2, y - CELL_HEIGHT / 2, CELL_WIDTH, CELL_HEIGHT);
    }
  }
}

/** Draws an image so that the middle of its lower edge is at the given point. */
function drawOnGround(
  canvas: CanvasRenderingContext2D,
  image: CanvasImageSource,
  [x, y]: readonly [number, number],
  width: number,
) {
  const { naturalWidth, naturalHeight } = image as HTMLImageElement;
  const height = (width * naturalHeight) / naturalWidth;
  canvas.drawImage(image, x - width / 2, y - height, width, height);
}

function paintPond(canvas: CanvasRenderingContext2D, images: Images): void {
  const [x, y] = cellCenter(...POND.at);
  const rings = [
    [104, 50, '#7fb98d'],
    [98, 46, '#e9dcc0'],
    [88, 39, '#5fb7c4'],
    [76, 31, '#84d3d6'],
  ] as const;
  for (const [rx, ry, color] of rings) {
    canvas.fillStyle = color;
    canvas.beginPath();
    canvas.ellipse(x, y, rx, ry, 0, 0, 2 * Math.PI);
    canvas.fill();
  }
  for (const [dx, dy, width] of POND.lotus) drawOnGround(canvas, images['scene-lotus'], [x + dx, y + dy + 12], width);
}

/** Draws the fences along the two sides behind the houses, with gaps for the paths. */
function paintFences(canvas: CanvasRenderingContext2D, images: Images): void {
  const fence = images['town-fence'];
  for (const step of STEPS.slice(0, -1)) {
    if (PATHS.some((path) => Math.abs(step + 0.5 - path) < 0.9)) continue;
    const [x, y] = cellCenter(step, -STREET_RADIUS);
    canvas.drawImage(fence, x - 8, y - 34);
    const [left, top] = cellCenter(-STREET_RADIUS, step);
    canvas.save();
    canvas.translate(left + 8, top - 34);
    canvas.scale(-1, 1);
    canvas.drawImage(fence, 0, 0);
    canvas.restore();
  }
}
