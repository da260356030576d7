import { Skeleton } from '../../engine/animation/Skeleton.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { rollDice } from '../../ui/kit/dice.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { skeleton } from '../../ui/kit/elements/figures.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import type { View } from '../protocol/seats.ts';
import { callFigureOf, winEffectOf } from '../shows/dressedCalls.ts';
import { announcementOf } from '../table.ts';
import { showSign, signNameOf } from './callSigns.ts';
import type { UiGameMain } from './UiGameMain.ts';

/** How long a sign stays unchanged, in seconds. Including its appearance and disappearance, it is visible for 1.5 s. */
export const SIGN_SECONDS = 1.1;
/** Size of a die, how long it rolls, and how long it then stays, in seconds. */
const [DIE_SIZE, ROLL_TIME, REST_TIME] = [66, 0.5, 0.5];
/** View for announcements that don't belong to a player. */
const MIDDLE_VIEW = 4;

/** Shows a sign. Resolves when it starts to fade out. */
export async function announceSign(main: UiGameMain, view: View, sign: string, seconds: number): Promise<void> {
  showSign(main.placeOf(view), sign, seconds);
  await main.wait(0.2 + seconds);
}

/** Announces an operation with the animation that its player has equipped, otherwise with `sign`. */
export async function announceOper(
  main: UiGameMain,
  player: View,
  code: number,
  sign = signNameOf(code),
): Promise<void> {
  const view = announcementOf(code)?.isInMiddle ? MIDDLE_VIEW : player;
  const name = signNameOf(code);
  const winEffect = name === 'hu' ? winEffectOf(view) : null;
  if (winEffect) {
    showBriefly(main.placeOf(view), buildNode(winEffect.effect, 'win'));
    hub.AudioHelper.Self?.playClip(winEffect.sound);
  }
  const figure = callFigureOf(view, name);
  if (!figure) return sign ? main.show_sign(view, sign) : undefined;
  const node = buildNode(skeleton(figure.address, { scale: 0.86 }), 'sign');
  node.component(Skeleton)!.play(name);
  showBriefly(main.placeOf(view), node);
  hub.AudioHelper.Self?.playClip(AudioName.oper_effect);
  await main.wait(0.2 + SIGN_SECONDS);
}

/** Adds a node that is removed after two seconds. */
function showBriefly(parent: Node, node: Node): void {
  parent.add(node);
  tween(node)
    .delay(2)
    .call(() => node.destroy())
    .start();
}

/**
 * Rolls dice in front of the player, below all announcements at the start of a hand, and leaves them there for a
 * moment. A value of 0 stands for no die.
 */
export async function rollAtTable(main: UiGameMain, values: readonly number[]): Promise<void> {
  const points = values.filter(Boolean);
  if (!points.length) return;
  hub.AudioHelper.Self?.playClip(AudioName.desk_saizi);
  const dice = points.map((_, index) => {
    const x = (index - (points.length - 1) / 2) * 1.3 * DIE_SIZE;
    return buildNode(image(null, { at: [x, -186], size: [DIE_SIZE, DIE_SIZE] }), 'die', main.placeOf(MIDDLE_VIEW));
  });
  await rollDice(dice, points, ROLL_TIME);
  for (const die of dice) {
    tween(die)
      .delay(REST_TIME)
      .to(0.2, { opacity: 0 })
      .call(() => die.destroy())
      .start();
  }
  await main.wait(REST_TIME);
}
