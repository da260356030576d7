import type { Picture } from '../../../../engine/Picture.ts';
import { drawBox, verticalGradient } from '../../../../ui/kit/brush.ts';
import { element, image } from '../../../../ui/kit/elements/basic.ts';
import { buildNode, type Element } from '../../../../ui/kit/layout.ts';
import { skin } from '../../../../ui/kit/skin.ts';
import { LANES } from './race.ts';

const SHORE_Y = 150;
/** The position of the first lane, and the distance from one lane to the next. */
export const LANE = { top: 92, pitch: 60 } as const;
const [WIDTH, DEPTH] = [1600, 700];

const BUOY_DISTANCE = 46;

/** Water with lanes that are separated by rows of buoys. */
const lakePicture = (colors: readonly [string, string, string]): Picture =>
  skin(`race/${colors[0]}`, () => ({
    width: WIDTH,
    height: DEPTH,
    paint: (canvas) => {
      const [shallow, middle, deep] = colors;
      const water = verticalGradient([0, shallow], [0.12, middle], [0.7, deep], [1, deep]);
      drawBox(canvas, 0, 0, WIDTH, DEPTH, 0, water);

      for (let line = 0; line <= LANES; line++) {
        // On the canvas, y starts at the shore and points down. The buoys are halfway between two lanes.
        const firstLaneY = SHORE_Y - LANE.top;
        const y = firstLaneY - LANE.pitch / 2 + line * LANE.pitch;
        const isOddLine = line % 2 === 1;
        const buoyColor = isOddLine ? '#FFF3CF' : '#FF8A6B';

        for (let x = isOddLine ? 12 : 0; x < WIDTH; x += BUOY_DISTANCE) {
          drawBox(canvas, x, y, 16, 6, 3, buoyColor, { alpha: 0.85 });
          // Its reflection on the water.
          drawBox(canvas, x + 2, y + 8, 26, 2, 1, '#FFFFFF', { alpha: 0.28 });
        }
      }
    },
  }));

const SCENES = {
  day: { colors: ['#D9F1E4', '#7CCBD0', '#3E9DB4'], houses: 'day' },
  night: { colors: ['#E9A9A0', '#6A4B86', '#2C2458'], houses: 'night' },
} as const;

/** A shore with houses, and the water in front of it. */
export function course(time: keyof typeof SCENES): Element<'UITransform'> {
  const { colors, houses } = SCENES[time];
  const bottomAnchor = { anchor: [0.5, 0] } as const;
  const buildingsAndTrees = [
    { name: `house-medium-${houses}`, x: -560, scale: 0.5 },
    { name: 'tree-blossom', x: -470, scale: 0.42 },
    { name: `house-large-${houses}`, x: -330, scale: 0.5 },
    { name: 'tree-green', x: -200, scale: 0.4 },
    { name: `house-small-${houses}`, x: -60, scale: 0.55 },
    { name: 'tree-blossom', x: 60, scale: 0.4 },
    { name: `house-medium-${houses}`, x: 190, scale: 0.5 },
    { name: 'tree-green', x: 700, scale: 0.45 },
  ];

  return element({ size: [1600, 960] }, (node) => {
    buildNode(image(`art://scene-sky-${time}`), 'sky', node);
    buildNode(image(`art://scene-hills-${time}`, { ...bottomAnchor, at: [0, SHORE_Y - 24] }), 'hills', node);
    for (const { name, x, scale } of buildingsAndTrees) {
      buildNode(image(`art://scene-${name}`, { ...bottomAnchor, at: [x, SHORE_Y - 4], scale }), name, node);
    }
    buildNode(image(lakePicture(colors), { anchor: [0.5, 1], at: [0, SHORE_Y], size: [WIDTH, DEPTH] }), 'water', node);
  });
}
