import { Skeleton } from '../../engine/animation/Skeleton.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { rollDice } from '../../ui/kit/dice.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { skeleton } from '../../ui/kit/elements/figures.ts';
import { make } from '../../ui/kit/layout.ts';
import type { View } from '../protocol/seats.ts';
import { callFigureOf, winEffectOf } from '../shows/dressedCalls.ts';
import { callOf } from '../table.ts';
import { showSign, signNameOf } from './callSigns.ts';
import type { UiGameMain } from './UiGameMain.ts';

/** Seconds that a sign stays as it is; with its coming and going it is seen for 1.5. */
export const SIGN = 1.1;
/** A die on the table; seconds for which it rolls, and then lies. */
const [DIE, ROLL, LIES] = [66, 0.5, 0.5];
/** Where something is called out that belongs to no player. */
const MIDDLE = 4;

/** Resolves when the sign has been seen. */
export async function callOut(main: UiGameMain, view: View, sign: string, seconds: number): Promise<void> {
  showSign(main.placeOf(view), sign, seconds);
  await main.wait(0.2 + seconds);
}

/** An operation, in the way that its player has chosen for it; else `sign` may stand in place of its own. */
export async function callOper(main: UiGameMain, player: View, code: number, sign = signNameOf(code)): Promise<void> {
  const view = callOf(code)?.isInMiddle ? MIDDLE : player;
  const name = signNameOf(code);
  const win = name === 'hu' ? winEffectOf(view) : null;
  if (win) {
    flash(main.placeOf(view), make(win.effect, 'win'));
    hub.AudioHelper.Self?.playClip(win.sound);
  }
  const figure = callFigureOf(view, name);
  if (!figure) return sign ? main.show_sign(view, sign) : undefined;
  const node = make(skeleton(figure.address, { scale: 0.86 }), 'sign');
  node.component(Skeleton)!.play(name);
  flash(main.placeOf(view), node);
  hub.AudioHelper.Self?.playClip(AudioName.oper_effect);
  await main.wait(0.2 + SIGN);
}

/** What ends by itself. */
function flash(place: Node, node: Node): void {
  place.add(node);
  tween(node)
    .delay(2)
    .call(() => node.destroy())
    .start();
}

/** Dice roll before the player, below all that is told at the start of a hand, and lie there for a moment. 0 is none. */
export async function rollAtTable(main: UiGameMain, told: readonly number[]): Promise<void> {
  const points = told.filter(Boolean);
  if (!points.length) return;
  hub.AudioHelper.Self?.playClip(AudioName.desk_saizi);
  const dice = points.map((_, at) => {
    const x = (at - (points.length - 1) / 2) * 1.3 * DIE;
    return make(image(null, { at: [x, -186], size: [DIE, DIE] }), 'die', main.placeOf(MIDDLE));
  });
  await rollDice(dice, points, ROLL);
  for (const die of dice) {
    tween(die)
      .delay(LIES)
      .to(0.2, { opacity: 0 })
      .call(() => die.destroy())
      .start();
  }
  await main.wait(LIES);
}
