import { Skeleton } from '../../engine/animation/Skeleton.ts';
import { pictureAt } from '../../engine/assets/pictures.ts';
import { preloadAssets, waitForLoads } from '../../engine/assets/preloading.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { rollDice } from '../../ui/kit/dice.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { skeleton } from '../../ui/kit/elements/figures.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { MIDDLE_VIEW, type View } from '../protocol/seats.ts';
import { callFigureOf, winEffectOf } from '../shows/dressedCalls.ts';
import { announcementOf } from '../table.ts';
import { type SignEnd, showSign, signNameOf } from './callSigns.ts';
import { PICTURE_TIMEOUT } from './winNamePicture.ts';

/**
 * How long the sign that announces a move stays on the table, in seconds. The time to appear and to fade out isn't
 * included.
 */
export const SIGN_SECONDS = 1.1;
/** Size of the dice that are rolled on the table, and their vertical position. */
const [DIE_SIZE, DICE_Y] = [66, -186];
/** How long the dice roll, and how long they then stay, in seconds. */
const [ROLL_TIME, REST_TIME] = [0.5, 0.5];
/** Name of the sign that announces a win. */
const WIN_SIGN = 'hu';

/** The main window of a table, in which moves are announced. */
interface AnnouncingWindow {
  readonly node: Node;
  /** Returns the node in which announcements for a player appear. */
  announcementNodeOf(view: View): Node;
  /** Announces a player's move with the sign of this name. */
  show_sign(view: View, name: string): Promise<void>;
  wait(seconds: number): Promise<void>;
}

/**
 * Shows the sign for a player's move as soon as its picture has loaded, or without waiting any longer on a slow
 * connection. Resolves when it starts to disappear.
 */
export async function announceSign(
  main: AnnouncingWindow,
  view: View,
  sign: string,
  seconds: number,
  end?: SignEnd,
): Promise<void> {
  const picture = pictureAt(sign);
  const loads = picture ? preloadAssets(picture) : [];
  if (loads.length) await waitForLoads(loads, PICTURE_TIMEOUT);
  if (!main.node.isValid) return;
  showSign(main.announcementNodeOf(view), sign, seconds, end);
  await main.wait(0.2 + seconds);
}

/** Announces a player's move with the animated figure that they have equipped for it, or else with `sign`. */
export async function announceOper(
  main: AnnouncingWindow,
  playerView: View,
  operCode: number,
  sign = signNameOf(operCode),
): Promise<void> {
  const isInMiddle = !!announcementOf(operCode)?.isInMiddle;
  const view = isInMiddle ? MIDDLE_VIEW : playerView;
  const operName = signNameOf(operCode);
  if (operName === WIN_SIGN) playWinEffect(main, view);

  // A figure without an animation for this sign announces the move in the usual way.
  const figureSign = callFigureOf(view, sign) ? sign : operName;
  const equippedFigure = callFigureOf(view, figureSign);
  if (equippedFigure) await playFigure(main, view, equippedFigure.address, figureSign);
  else if (sign) await main.show_sign(view, sign);
}

/** Plays the player's effect for wins: the one that they have equipped, or else the standard one. */
function playWinEffect(main: AnnouncingWindow, view: View): void {
  const winEffect = winEffectOf(view);
  if (!winEffect) return;
  showBriefly(main.announcementNodeOf(view), buildNode(winEffect.effect, 'win'));
  hub.AudioHelper.Self?.playClip(winEffect.sound);
}

/** Plays the animation with which an equipped figure announces a player's move. */
async function playFigure(main: AnnouncingWindow, view: View, figureAddress: string, animation: string): Promise<void> {
  const figure = buildNode(skeleton(figureAddress, { scale: 0.86 }), 'sign');
  figure.component(Skeleton)!.play(animation);
  showBriefly(main.announcementNodeOf(view), figure);
  hub.AudioHelper.Self?.playClip(AudioName.oper_effect);
  await main.wait(0.2 + SIGN_SECONDS);
}

/** Adds a node to the table that is removed after two seconds. */
function showBriefly(parent: Node, node: Node): void {
  parent.add(node);
  tween(node)
    .delay(2)
    .call(() => node.destroy())
    .start();
}

/**
 * Rolls dice on the table, below the middle of the screen, and shows the result for a moment. Values of 0 are skipped.
 */
export async function rollAtTable(main: AnnouncingWindow, values: readonly number[]): Promise<void> {
  const points = values.filter((value) => value > 0);
  if (!points.length) return;

  hub.AudioHelper.Self?.playClip(AudioName.desk_saizi);
  const dice = addDiceRow(main.announcementNodeOf(MIDDLE_VIEW), points.length);
  void rollDice(dice, points, ROLL_TIME);
  await main.wait(ROLL_TIME);

  for (const die of dice) {
    tween(die)
      .delay(REST_TIME)
      .to(0.2, { opacity: 0 })
      .call(() => die.destroy())
      .start();
  }

  await main.wait(REST_TIME);
}

/** Adds a centered row of dice below the middle of the screen. */
function addDiceRow(parent: Node, count: number): Node[] {
  const distance = 1.3 * DIE_SIZE;
  const firstX = (-(count - 1) / 2) * distance;
  return Array.from({ length: count }, (_, index) => {
    const x = firstX + index * distance;
    return buildNode(image(null, { at: [x, DICE_Y], size: [DIE_SIZE, DIE_SIZE] }), 'die', parent);
  });
}
