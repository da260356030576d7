import { D } from '../../../core/config/D.ts';
import type { Picture } from '../../../engine/Picture.ts';
import { type Canvas, drawShape } from '../../../ui/kit/brush.ts';
import { buildingsIn, MIDDLE_HOUSE } from '../rules/tables.ts';
import { GRASS } from '../views/ground.ts';

const [WIDTH, HEIGHT] = [1280, 720];
/** Vertical scale, because everything is seen from above at an angle. */
const Y_SCALE = 0.5;
/** Indexes of the houses around the one in the middle, in a ring. */
const OUTER_HOUSES = [0, 1, 4, 3];

interface Layer {
  lineWidth: number;
  color: string;
  /** How far this layer of the island is moved down. */
  offsetY: number;
}

/** Layers of the land around the houses, from bottom to top. */
const LAND_LAYERS: readonly Layer[] = [
  { lineWidth: 330, color: '#1f6f8f55', offsetY: 26 },
  { lineWidth: 306, color: '#c9a877', offsetY: 14 },
  { lineWidth: 306, color: '#f3e2b8', offsetY: 0 },
  { lineWidth: 276, color: GRASS, offsetY: 0 },
];
const PATH_LAYERS: readonly Layer[] = [
  { lineWidth: 50, color: '#dcc594', offsetY: 0 },
  { lineWidth: 42, color: '#f4e7c6', offsetY: 0 },
];

/** The island for a street, with paths from the house in the middle to all others. */
export const island = (street: number): Picture => ({
  address: `town_island://${street}`,
  width: WIDTH,
  height: HEIGHT,
  source: (canvas: Canvas) => {
    // The positions of the houses, written as in the path of an SVG.
    const spots = buildingsIn(D.cityList[street]).map((id) => {
      const { offset_x, offset_y } = D.buildList[id]!;
      return `${offset_x} ${-offset_y / Y_SCALE}`;
    });

    // The land is drawn as very wide lines along the paths and around the outer houses.
    const paths = spots.map((spot) => `M${spots[MIDDLE_HOUSE]}L${spot}`).join('');
    const ring = `M${OUTER_HOUSES.map((index) => spots[index]).join('L')}Z`;
    const land = paths + ring;

    canvas.translate(WIDTH / 2, HEIGHT / 2);
    canvas.scale(1, Y_SCALE);
    drawLayers(canvas, land, LAND_LAYERS);
    drawLayers(canvas, paths, PATH_LAYERS);
  },
});

/** Draws a line several times in different widths, so that the wider ones become its edges. */
function drawLayers(canvas: Canvas, path: string, layers: readonly Layer[]): void {
  for (const { lineWidth, color, offsetY } of layers) {
    canvas.translate(0, offsetY / Y_SCALE);
    drawShape(canvas, path, [0, 0, 0, 0], color, { line: lineWidth });
    canvas.translate(0, -offsetY / Y_SCALE);
  }
}
