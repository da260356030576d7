import type { Picture } from '../../../../engine/Picture.ts';
import { drawShape, verticalGradient } from '../../../../ui/kit/brush.ts';
import { GOLD, PAPER } from '../../../../ui/kit/palette.ts';
import { skin } from '../../../../ui/kit/skin.ts';

/**
 * The shape of one side of a jigsaw piece: with a knob that sticks out (1), with a notch for the neighbor's knob (-1),
 * or straight (0).
 */
type Side = 1 | 0 | -1;

const KNOB = 17;

/**
 * Returns the outline of one side of a jigsaw piece as SVG commands. The outline runs clockwise around the piece, and
 * (`dx`, `dy`) is its direction on this side: (1, 0) on the upper side, which runs to the right.
 */
function sidePath(length: number, side: Side, [dx, dy]: readonly [number, number]): string {
  const lineAlong = (distance: number) => `l${dx * distance} ${dy * distance}`;
  const lineOutwards = (distance: number) => `l${dy * distance} ${-dx * distance}`;
  const isStraight = side === 0;
  if (isStraight) return lineAlong(length);

  // From the corner to the middle of the side, out along a short neck, around a circle, back along the neck, and on to
  // the next corner.
  const neckWidth = 2 * KNOB * 0.7;
  const cornerToNeck = lineAlong((length - neckWidth) / 2);
  // For a notch, the neck leads into the piece, and the circle runs the other way round.
  const neckLength = side * KNOB * 0.45;
  const isClockwise = side > 0 ? 1 : 0;
  const circle = `a${KNOB} ${KNOB} 0 1 ${isClockwise} ${dx * neckWidth} ${dy * neckWidth}`;

  return cornerToNeck + lineOutwards(neckLength) + circle + lineOutwards(-neckLength) + cornerToNeck;
}

/**
 * Returns the shapes of a piece's sides. Where two pieces meet, one has a knob and the other a notch. The outer sides
 * of the picture are straight.
 */
function sidesOf(column: number, row: number, columns: number, rows: number) {
  // There are two kinds of pieces, placed like the colors of a chessboard: one has its knobs at the top and bottom and
  // its notches on the left and right, the other the reverse. So each knob meets a notch.
  const hasKnobsAtTopAndBottom = (column + row) % 2 === 1;
  const topAndBottom = hasKnobsAtTopAndBottom ? 1 : -1;
  const leftAndRight = hasKnobsAtTopAndBottom ? -1 : 1;

  return {
    top: row > 0 ? topAndBottom : 0,
    right: column < columns - 1 ? leftAndRight : 0,
    bottom: row < rows - 1 ? topAndBottom : 0,
    left: column > 0 ? leftAndRight : 0,
  } as const;
}

/** The cover of one piece of a picture that is divided into columns and rows. */
export function pieceCover(
  index: number,
  [columns, rows]: readonly [number, number],
  width: number,
  height: number,
): Picture {
  const column = index % columns;
  const row = Math.floor(index / columns);
  const { top, right, bottom, left } = sidesOf(column, row, columns, rows);
  // Space around the piece for its knobs.
  const margin = 2 * KNOB + 4;

  return skin(`jigsaw/${index}/${columns}/${rows}/${width}/${height}`, () => ({
    width,
    height,
    shadow: [margin, margin, margin],
    paint: (canvas) => {
      const topAndRight = sidePath(width, top, [1, 0]) + sidePath(height, right, [0, 1]);
      const bottomAndLeft = sidePath(width, bottom, [-1, 0]) + sidePath(height, left, [0, -1]);
      const path = `M0 0${topAndRight}${bottomAndLeft}Z`;
      const area = [0, 0, width, height] as const;
      drawShape(canvas, path, area, verticalGradient(PAPER[1], '#F6E3BC'));
      drawShape(canvas, path, area, GOLD[3], { line: 3 });
    },
  }));
}
