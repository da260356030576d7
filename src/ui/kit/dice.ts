import type { Node } from '../../engine/Node.ts';
import type { Picture } from '../../engine/Picture.ts';
import { tween } from '../../engine/tween.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { drawBox, drawDisc, verticalGradient } from './brush.ts';
import { skin } from './skin.ts';

const DIE_SIZE = 120;
/** Positions of the pips, on a grid of three by three. */
const PIP_POSITIONS = [[4], [2, 6], [2, 4, 6], [0, 2, 6, 8], [0, 2, 4, 6, 8], [0, 2, 3, 5, 6, 8]];
const TURNS = 9;

/** Returns the side of a die with this many pips; six at most. */
export function dieFace(points: number): Picture {
  const pips = PIP_POSITIONS[Math.min(points, 6) - 1] ?? [];
  return skin(`die/${pips.length}`, () => ({
    width: DIE_SIZE,
    height: DIE_SIZE,
    shadow: [8, 4, 14],
    paint: (canvas) => {
      drawBox(canvas, 0, 8, DIE_SIZE, DIE_SIZE, 26, '#5E3B1E', { alpha: 0.5, blur: 5 });
      drawBox(canvas, 0, 0, DIE_SIZE, DIE_SIZE, 26, '#B99A6B');
      drawBox(canvas, 0, 0, DIE_SIZE, DIE_SIZE - 8, 26, verticalGradient('#FFFFFF', '#FBF0DA', '#EAD7B2'));
      const isRed = pips.length === 1 || pips.length === 4;
      const radius = pips.length === 1 ? 19 : 12;
      for (const pip of pips) {
        const [x, y] = [DIE_SIZE / 2 + ((pip % 3) - 1) * 31, DIE_SIZE / 2 - 4 + (Math.floor(pip / 3) - 1) * 31];
        drawDisc(canvas, x, y + 1.5, radius, '#FFFFFF');
        drawDisc(
          canvas,
          x,
          y,
          radius,
          isRed ? verticalGradient('#8E1420', '#E2383A') : verticalGradient('#0D0A14', '#3A3450'),
        );
      }
    },
  }));
}

/** Rolls dice until each shows its points. Resolves when they lie still. */
export async function rollDice(dice: readonly Node[], points: readonly number[], seconds: number): Promise<void> {
  await Promise.all(dice.map((die, index) => roll(die, points[index]!, seconds)));
}

async function roll(die: Node, points: number, seconds: number): Promise<void> {
  const sprite = die.component(Sprite)!;
  const showTurn = (progress: number) => {
    const index = Math.floor(progress);
    sprite.picture = dieFace(1 + ((index * 5 + points) % 6));
    die.angle = progress * 80;
    die.setScale(1 + 0.25 * Math.sin((Math.PI * progress) / TURNS));
  };
  await tween(die).count(seconds, 0, TURNS, showTurn, { ease: 'sineOut' }).ended();
  sprite.picture = dieFace(points);
  die.angle = 0;
  tween(die).to(0.08, { scale: 0.9 }).to(0.12, { scale: 1 }).start();
}
