import type { Node } from '../../engine/Node.ts';
import type { Picture } from '../../engine/Picture.ts';
import { tween } from '../../engine/tween.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { box, disc, verticalGradient } from './brush.ts';
import { skin } from './skin.ts';

const SIDE = 120;
/** Positions of the pips, on a grid of three by three. */
const PIPS = [[4], [2, 6], [2, 4, 6], [0, 2, 6, 8], [0, 2, 4, 6, 8], [0, 2, 3, 5, 6, 8]];
const TURNS = 9;

/** Returns the side of a die with this many pips; six at most. */
export function dieFace(points: number): Picture {
  const pips = PIPS[Math.min(points, 6) - 1] ?? [];
  return skin(`die/${pips.length}`, () => ({
    width: SIDE,
    height: SIDE,
    shadow: [8, 4, 14],
    paint: (canvas) => {
      box(canvas, 0, 8, SIDE, SIDE, 26, '#5E3B1E', { alpha: 0.5, blur: 5 });
      box(canvas, 0, 0, SIDE, SIDE, 26, '#B99A6B');
      box(canvas, 0, 0, SIDE, SIDE - 8, 26, verticalGradient('#FFFFFF', '#FBF0DA', '#EAD7B2'));
      const isRed = pips.length === 1 || pips.length === 4;
      const r = pips.length === 1 ? 19 : 12;
      for (const pip of pips) {
        const [x, y] = [SIDE / 2 + ((pip % 3) - 1) * 31, SIDE / 2 - 4 + (Math.floor(pip / 3) - 1) * 31];
        disc(canvas, x, y + 1.5, r, '#FFFFFF');
        disc(canvas, x, y, r, isRed ? verticalGradient('#8E1420', '#E2383A') : verticalGradient('#0D0A14', '#3A3450'));
      }
    },
  }));
}

/** Rolls dice until each shows its points. Resolves when they lie still. */
export async function rollDice(dice: readonly Node[], points: readonly number[], seconds: number): Promise<void> {
  await Promise.all(dice.map((die, at) => roll(die, points[at]!, seconds)));
}

async function roll(die: Node, points: number, seconds: number): Promise<void> {
  const sprite = die.component(Sprite)!;
  const showTurn = (progress: number) => {
    const at = Math.floor(progress);
    sprite.picture = dieFace(1 + ((at * 5 + points) % 6));
    die.angle = progress * 80;
    die.setScale(1 + 0.25 * Math.sin((Math.PI * progress) / TURNS));
  };
  await tween(die).count(seconds, 0, TURNS, showTurn, { ease: 'sineOut' }).ended();
  sprite.picture = dieFace(points);
  die.angle = 0;
  tween(die).to(0.08, { scale: 0.9 }).to(0.12, { scale: 1 }).start();
}
