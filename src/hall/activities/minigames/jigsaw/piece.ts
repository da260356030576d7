import type { Picture } from '../../../../engine/Picture.ts';
import { drawShape, verticalGradient } from '../../../../ui/kit/brush.ts';
import { GOLD, PAPER } from '../../../../ui/kit/palette.ts';
import { skin } from '../../../../ui/kit/skin.ts';

/** The shape of a piece's side: a knob (1), a notch (-1) or a straight line (0). */
type Side = 1 | 0 | -1;

const KNOB = 17;

/** Returns the path of a side, drawn clockwise. A knob is most of a circle on a short neck. */
function sidePath(length: number, side: Side, [dx, dy]: readonly [number, number]): string {
  const straight = `l${dx * length} ${dy * length}`;
  if (!side) return straight;
  const half = length / 2 - KNOB * 0.7;
  const [nx, ny] = [dy * side, -dx * side];
  const neck = KNOB * 0.45;
  const across = 2 * KNOB * 0.7;
  const arc = `a${KNOB} ${KNOB} 0 1 ${side > 0 ? 1 : 0} ${dx * across} ${dy * across}`;
  return `l${dx * half} ${dy * half}l${nx * neck} ${ny * neck}${arc}l${-nx * neck} ${-ny * neck}l${dx * half} ${dy * half}`;
}

/** The cover of one piece of a picture that is divided into columns and rows. */
export function pieceCover(
  index: number,
  [columns, rows]: readonly [number, number],
  width: number,
  height: number,
): Picture {
  const [x, y] = [index % columns, Math.floor(index / columns)];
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
