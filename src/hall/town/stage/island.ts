import { D } from '../../../core/config/D.ts';
import type { Picture } from '../../../engine/Picture.ts';
import { type Canvas, drawShape } from '../../../ui/kit/brush.ts';
import { buildingsIn } from '../rules/tables.ts';
import { GRASS } from '../views/ground.ts';

const [WIDTH, HEIGHT] = [1280, 720];
/** Vertical scale, because everything is seen from above at an angle. */
const Y_SCALE = 0.5;
/** Index of the house in the middle, and indexes of the others in a ring around it. */
const MIDDLE_HOUSE = 2;
const OUTER_HOUSES = [0, 1, 4, 3];

/** Layers of the land from bottom to top: line width around the houses, colour, and vertical offset. */
const LAND_LAYERS: readonly (readonly [width: number, color: string, down: number])[] = [
  [330, '#1f6f8f55', 26],
  [306, '#c9a877', 14],
  [306, '#f3e2b8', 0],
  [276, GRASS, 0],
];
const PATH_LAYERS = [
  [50, '#dcc594', 0],
  [42, '#f4e7c6', 0],
] as const;

/** The island for a street, with paths from the house in the middle to all others. */
export const island = (street: number): Picture => ({
  address: `town_island://${street}`,
  width: WIDTH,
  height: HEIGHT,
  source: (canvas: Canvas) => {
    const spots = buildingsIn(D.cityList[street]).map((id) => {
      const { offset_x, offset_y } = D.buildList[id]!;
      return `${offset_x} ${-offset_y / Y_SCALE}`;
    });
    const paths = spots.map((spot) => `M${spots[MIDDLE_HOUSE]}L${spot}`).join('');
    const land = `${paths}M${OUTER_HOUSES.map((index) => spots[index]).join('L')}Z`;
    canvas.translate(WIDTH / 2, HEIGHT / 2);
    canvas.scale(1, Y_SCALE);
    for (const [path, lines] of [
      [land, LAND_LAYERS],
      [paths, PATH_LAYERS],
    ] as const) {
      for (const [lineWidth, color, offsetY] of lines) {
        canvas.translate(0, offsetY / Y_SCALE);
        drawShape(canvas, path, [0, 0, 0, 0], color, { line: lineWidth });
        canvas.translate(0, -offsetY / Y_SCALE);
      }
    }
  },
});
