import type { Node } from '../../engine/Node.ts';
import { shake } from '../../engine/shake.ts';
import { stopTweens, type Tween, tween } from '../../engine/tween.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { dressNameOf } from '../../services/player/items.ts';
import { clipped, image, text } from '../../ui/kit/elements/basic.ts';
import { badge } from '../../ui/kit/elements/marks.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { formatAmount } from '../coins/amounts.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { signPictureOf } from './callSigns.ts';

/**
 * How long each number is shown while a balance rolls to a new value, in seconds, and the distance between two numbers.
 */
const [STEP_TIME, STEP_HEIGHT] = [0.3, 24];
/** Names of the nodes that `rollCoins` and `slideTitle` add to a panel. */
const [ROLLING_BALANCE, TITLE] = ['roll', 'title'];
const [GAIN_COLOR, LOSS_COLOR] = ['#FF6600', '#1AE6E6'];

/** Rolls the balance to a new value, with two values in between: upwards for a gain, downwards for a loss. */
export function rollCoins(panel: Node, balanceLabel: Label, from: number, to: number): void {
  stopCoinRoll(panel, balanceLabel);
  balanceLabel.text = formatAmount(to);

  const direction = Math.sign(to - from);
  if (!direction) return;

  // The values roll through an area as high as one of them, which takes the place of the label.
  const { x, y } = panel.toLocal(balanceLabel.node.worldPosition);
  const visibleArea = buildNode(clipped({ at: [x, y], size: [112, 26] }, {}), ROLLING_BALANCE, panel);
  balanceLabel.node.opacity = 0;

  const third = direction * Math.floor(Math.abs(to - from) / 3);
  const values = [from + third, from + 2 * third, to];
  const style = { fontSize: 20, weight: 700, color: direction > 0 ? GAIN_COLOR : LOSS_COLOR } as const;
  for (const [index, value] of values.entries()) {
    const valueNode = buildNode(text(formatAmount(value), style), 'figure', visibleArea);
    rollThroughArea(valueNode, index, direction);
  }

  // The animation ends when the last value has arrived. The label with the same value then takes its place.
  tween(visibleArea)
    .delay(2 * STEP_TIME)
    .call(() => stopCoinRoll(panel, balanceLabel))
    .start();
}

/** Moves a value into the visible area and out on the other side: upwards if `direction` is 1, downwards if it is -1. */
function rollThroughArea(valueNode: Node, index: number, direction: number): void {
  // The first value is visible at once. The other values wait outside the visible area.
  valueNode.y = index === 0 ? 0 : -direction * STEP_HEIGHT * (index + 1);
  tween(valueNode)
    .to(STEP_TIME * index, { y: 0 })
    .to(STEP_TIME, { y: direction * STEP_HEIGHT })
    .start();
}

/** Ends the animation of `rollCoins` and shows the balance again. */
export function stopCoinRoll(panel: Node, balanceLabel: Label): void {
  panel.child(ROLLING_BALANCE)?.destroy();
  balanceLabel.node.opacity = 255;
}

/** Slides a player's title over their portrait. Does nothing if they have none, or if it is still shown. */
export function slideTitle(panel: Node, portrait: Node, titleId?: number): void {
  const words = dressNameOf(titleId);
  if (!words || panel.child(TITLE)) return;

  const { x, y } = portrait;
  const titleNode = buildNode(badge(words, 'violet', { at: [x - 130, y] }), TITLE, panel);

  titleNode.opacity = 0;
  tween(titleNode)
    .delay(1.5)
    .to(0.3, { x, opacity: 255 })
    .delay(1)
    .to(0.5, { y: y + 50, opacity: 0 })
    .call(() => titleNode.destroy())
    .start();
}

/** Opacity of the dark cover on the panel of a player without coins, at first and after a moment. */
const [DARK_OPACITY, DIM_OPACITY] = [230, 90];

/**
 * Shows that a player is out of the hand: their panel shakes, and a dark cover stays on it. With `isAnimated` false,
 * only the cover appears.
 */
export function showKnockOut(panel: Node, cover: Node, isAnimated: boolean): void {
  stopTweens(cover);
  cover.active = true;
  cover.opacity = isAnimated ? DARK_OPACITY : DIM_OPACITY;
  if (!isAnimated) return;

  shake(panel, ({ x }) => createKnock(panel, x));
  tween(cover).delay(0.8).to(0.3, { opacity: DIM_OPACITY }).start();
}

/** The panel jumps to the right, returns, and then trembles. */
function createKnock(panel: Node, restX: number): Tween<Node> {
  const animation = tween(panel)
    .to(0, { x: restX + 20 })
    .to(0.1, { x: restX }, { ease: 'quadIn' });
  for (const offset of [-2, 2, -3, 3, -2, 2, -3, 3, 0]) animation.to(0.05, { x: restX + offset });
  return animation;
}

/** How long the sign for a doubled stake takes to appear, stays, and flies to the player's panel, in seconds. */
const [APPEAR_TIME, READING_TIME, FLY_TIME] = [0.18, 0.6, 0.2];

/**
 * Announces at a player's seat that their stake is doubled. The sign then flies to the player's panel, where a mark
 * appears in its place and stays.
 */
export function announceDouble(announcementNode: Node, mark: Node): void {
  const sign = buildNode(image(signPictureOf(Opt_Enum_MJ.OPT_JIABEI)), 'double', announcementNode);
  sign.setScale(1.6).opacity = 0;

  const { x: markX, y: markY } = announcementNode.toLocal(mark.worldPosition);
  tween(sign)
    .to(APPEAR_TIME, { scale: 0.7, opacity: 255 }, { ease: 'cubicOut' })
    .delay(READING_TIME)
    .to(FLY_TIME, { x: markX, y: markY, scale: 0.2 })
    .call(() => sign.destroy())
    .start();

  // The mark appears when the sign arrives.
  const arrivalTime = APPEAR_TIME + READING_TIME + FLY_TIME;
  mark.setScale(0);
  stopTweens(mark);
  tween(mark).delay(arrivalTime).to(0.08, { scale: 1.2 }).to(0.08, { scale: 1 }).start();
}

/** How long a player's revealed choice is shown on the table, and how long it flies to their panel, in seconds. */
const [SHOW_TIME, MOVE_TIME] = [0.3, 0.5];

/** Reveals at a player's seat what they have chosen secretly, and moves it to their panel. */
export function moveSignToPanel(announcementNode: Node, sign: Node): void {
  const { x, y } = sign;
  const start = sign.parent!.toLocal(announcementNode.worldPosition);
  sign.setPosition(start.x, start.y).setScale(2);
  tween(sign).delay(SHOW_TIME).to(MOVE_TIME, { x, y, scale: 1 }, { ease: 'quadIn' }).start();
}
