import type { Node } from '../../engine/Node.ts';
import type { Picture } from '../../engine/Picture.ts';
import { tween } from '../../engine/tween.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { type Canvas, drawBox, drawDisc, verticalGradient } from './brush.ts';
import { skin } from './skin.ts';

const DIE_SIZE = 120;
/** How much of a die's lower edge is visible below the side with the pips. */
const EDGE_HEIGHT = 8;
/** Positions of the pips for each number of points, on a grid of three by three that is counted from 0 to 8. */
const PIP_POSITIONS = [[4], [2, 6], [2, 4, 6], [0, 2, 6, 8], [0, 2, 4, 6, 8], [0, 2, 3, 5, 6, 8]];
/** Distance between two pips. */
const PIP_STEP = 31;
const PIP_COLORS = { red: ['#8E1420', '#E2383A'], black: ['#0D0A14', '#3A3450'] } as const;
/** How many sides a die shows while it rolls. */
const TURNS = 9;
/** How far a die rotates from one of these sides to the next, in degrees. */
const TURN_ANGLE = 80;

/** Returns the side of a die with this many pips; six at most. */
export function dieFace(points: number): Picture {
  const pips = PIP_POSITIONS[Math.min(points, 6) - 1] ?? [];
  return skin(`die/${pips.length}`, () => ({
    width: DIE_SIZE,
    height: DIE_SIZE,
    shadow: [8, 4, 14],
    paint: (canvas) => {
      const ivory = verticalGradient('#FFFFFF', '#FBF0DA', '#EAD7B2');
      // The shadow, the lower edge, and the side with the pips.
      drawBox(canvas, 0, 8, DIE_SIZE, DIE_SIZE, 26, '#5E3B1E', { alpha: 0.5, blur: 5 });
      drawBox(canvas, 0, 0, DIE_SIZE, DIE_SIZE, 26, '#B99A6B');
      drawBox(canvas, 0, 0, DIE_SIZE, DIE_SIZE - EDGE_HEIGHT, 26, ivory);
      for (const position of pips) drawPip(canvas, position, pips.length);
    },
  }));
}

/**
 * Draws one of the pips of a side with this many points. `position` is its place in a grid of three by three, from 0 to
 * 8. One and four are red on Chinese dice, and a single pip is larger.
 */
function drawPip(canvas: Canvas, position: number, points: number): void {
  const columnFromMiddle = (position % 3) - 1;
  const rowFromMiddle = Math.floor(position / 3) - 1;
  const x = DIE_SIZE / 2 + columnFromMiddle * PIP_STEP;
  const y = (DIE_SIZE - EDGE_HEIGHT) / 2 + rowFromMiddle * PIP_STEP;
  const radius = points === 1 ? 19 : 12;
  const isRed = points === 1 || points === 4;

  // A thin white rim stays visible below the pip.
  drawDisc(canvas, x, y + 1.5, radius, '#FFFFFF');
  drawDisc(canvas, x, y, radius, verticalGradient(...PIP_COLORS[isRed ? 'red' : 'black']));
}

/** Rolls dice until each shows its points. */
export async function rollDice(dice: readonly Node[], points: readonly number[], seconds: number): Promise<void> {
  await Promise.all(dice.map((die, index) => roll(die, points[index]!, seconds)));
}

/** Rolls a die for this many seconds. At the end, it shows its points and bounces a little. */
async function roll(die: Node, points: number, seconds: number): Promise<void> {
  const sprite = die.component(Sprite)!;
  // `turn` goes from 0 to `TURNS`, and each whole turn shows another side.
  const showTurn = (turn: number) => {
    // The six sides follow each other in a circle, so five sides forward is the same as one side back.
    const sideIndex = (points + 5 * Math.floor(turn)) % 6;
    sprite.picture = dieFace(sideIndex + 1);
    die.angle = turn * TURN_ANGLE;

    // The die grows as if it were thrown up, and shrinks when it falls.
    const progress = turn / TURNS;
    die.setScale(1 + 0.25 * Math.sin(Math.PI * progress));
  };
  await tween(die).count(seconds, 0, TURNS, showTurn, { ease: 'sineOut' }).ended();

  sprite.picture = dieFace(points);
  die.angle = 0;
  tween(die).to(0.08, { scale: 0.9 }).to(0.12, { scale: 1 }).start();
}
