import type { Picture } from '../../../../engine/Picture.ts';
import { drawShape, verticalGradient } from '../../../../ui/kit/brush.ts';
import { GOLD, PAPER } from '../../../../ui/kit/palette.ts';
import { skin } from '../../../../ui/kit/skin.ts';

/** The shape of a piece's side: a knob (1), a notch (-1) or a straight line (0). */
type Side = 1 | 0 | -1;

const KNOB = 17;

/**
 * Returns the path of a side as SVG commands, drawn clockwise. (`dx`, `dy`) is the direction in which the side runs. A
 * knob is most of a circle on a short neck; a notch is the same, turned inwards.
 */
function sidePath(length: number, side: Side, [dx, dy]: readonly [number, number]): string {
  const lineAlong = (distance: number) => `l${dx * distance} ${dy * distance}`;
  if (!side) return lineAlong(length);
  const lineOutwards = (distance: number) => `l${dy * side * distance} ${-dx * side * distance}`;
  const neckLength = KNOB * 0.45;
  const neckWidth = 2 * KNOB * 0.7;
  const cornerToNeck = lineAlong((length - neckWidth) / 2);
  const isClockwise = side > 0 ? 1 : 0;
  const knob = `a${KNOB} ${KNOB} 0 1 ${isClockwise} ${dx * neckWidth} ${dy * neckWidth}`;
  return cornerToNeck + lineOutwards(neckLength) + knob + lineOutwards(-neckLength) + cornerToNeck;
}

/** The cover of one piece of a picture that is divided into columns and rows. */
export function pieceCover(
  index: number,
  [columns, rows]: readonly [number, number],
  width: number,
  height: number,
): Picture {
  const [x, y] = [index % columns, Math.floor(index / columns)];
  // Two neighbours share a side: what is a knob on one piece is a notch on the other.
  const knobSide = (column: number, row: number): 1 | -1 => ((column + row) % 2 ? 1 : -1);
  const opposite = (side: 1 | -1): Side => (side > 0 ? -1 : 1);
  const top: Side = y ? opposite(knobSide(x, y - 1)) : 0;
  const right: Side = x < columns - 1 ? knobSide(x, y + 1) : 0;
  const bottom: Side = y < rows - 1 ? knobSide(x, y) : 0;
  const left: Side = x ? opposite(knobSide(x - 1, y + 1)) : 0;
  const margin = 2 * KNOB + 4;
  return skin(`jigsaw/${index}/${columns}/${rows}/${width}/${height}`, () => ({
    width,
    height,
    shadow: [margin, margin, margin],
    paint: (canvas) => {
      const path = `M0 0${sidePath(width, top, [1, 0])}${sidePath(height, right, [0, 1])}${sidePath(width, bottom, [-1, 0])}${sidePath(height, left, [0, -1])}Z`;
      const area = [0, 0, width, height] as const;
      drawShape(canvas, path, area, verticalGradient(PAPER[1], '#F6E3BC'));
      drawShape(canvas, path, area, GOLD[3], { line: 3 });
    },
  }));
}
