import type { Node } from '../../engine/Node.ts';
import { stopTweens, tween } from '../../engine/tween.ts';
import type { Label } from '../../engine/widgets/Label.ts';
import { titleOf } from '../../services/player/items.ts';
import { clipped, image, text } from '../../ui/kit/elements/basic.ts';
import { badge } from '../../ui/kit/elements/rewards.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { formatAmount } from '../coins/amounts.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';
import { signPictureOf } from './callSigns.ts';

/** Seconds from one number to the next, and the distance between them. */
const [STEP_TIME, STEP_HEIGHT] = [0.3, 24];
const [GAIN_COLOR, LOSS_COLOR] = ['#FF6600', '#1AE6E6'];

/** Rolls the balance to a new value, with two values in between: upwards for a gain, downwards for a loss. */
export function rollCoins(panel: Node, label: Label, from: number, to: number): void {
  stopCoinRoll(panel, label);
  label.text = formatAmount(to);
  const direction = Math.sign(to - from);
  if (!direction) return;
  const increment = direction * Math.floor(Math.abs(to - from) / 3);
  const { x, y } = panel.toLocal(label.node.worldPosition);
  const roll = buildNode(clipped({ at: [x, y], size: [112, 26] }, {}), 'roll', panel);
  for (const [index, value] of [from + increment, from + 2 * increment, to].entries()) {
    const style = { fontSize: 20, weight: 700, color: direction > 0 ? GAIN_COLOR : LOSS_COLOR } as const;
    const valueNode = buildNode(text(formatAmount(value), style), 'figure', roll);
    valueNode.y = index ? -direction * STEP_HEIGHT * (index + 1) : 0;
    tween(valueNode)
      .to(STEP_TIME * index, { y: 0 })
      .to(STEP_TIME, { y: direction * STEP_HEIGHT })
      .start();
  }
  label.node.opacity = 0;
  tween(roll)
    .delay(2 * STEP_TIME)
    .call(() => stopCoinRoll(panel, label))
    .start();
}

/** Ends the animation and shows the label again. */
export function stopCoinRoll(panel: Node, label: Label): void {
  panel.child('roll')?.destroy();
  label.node.opacity = 255;
}

/** Slides a player's title over their portrait. */
export function slideTitle(panel: Node, { x, y }: Node, title?: number): void {
  const words = titleOf(title);
  if (!words || panel.child('title')) return;
  const plate = buildNode(badge(words, 'violet', { at: [x - 130, y] }), 'title', panel);
  plate.opacity = 0;
  tween(plate)
    .delay(1.5)
    .to(0.3, { x, opacity: 255 })
    .delay(1)
    .to(0.5, { y: y + 50, opacity: 0 })
    .call(() => plate.destroy())
    .start();
}

/** Opacity of the cover on the panel of a player without coins, at first and after a moment. */
const [DARK_OPACITY, DIM_OPACITY] = [230, 90];

/** Shows that a player is out of the hand: their panel shakes and stays grey. */
export function showKnockOut(panel: Node, cover: Node): void {
  cover.active = true;
  cover.opacity = DARK_OPACITY;
  stopTweens(panel);
  const { x } = panel;
  const shake = tween(panel)
    .to(0, { x: x + 20 })
    .to(0.1, { x }, { ease: 'quadIn' });
  for (const offset of [-2, 2, -3, 3, -2, 2, -3, 3, 0]) shake.to(0.05, { x: x + offset });
  shake.start();
  tween(cover).delay(0.8).to(0.3, { opacity: DIM_OPACITY }).start();
}

/** How long the sign takes to appear, to be read, and to fly to its mark, in seconds. */
const [APPEAR_TIME, READING_TIME, FLY_TIME] = [0.18, 0.6, 0.2];

/** Announces at a player's seat that their stake is doubled. The sign then turns into the mark that stays. */
export function announceDouble(place: Node, mark: Node): void {
  const signNode = buildNode(image(signPictureOf(Opt_Enum_MJ.OPT_JIABEI)), 'double', place);
  signNode.setScale(1.6).opacity = 0;
  const { x, y } = place.toLocal(mark.worldPosition);
  tween(signNode)
    .to(APPEAR_TIME, { scale: 0.7, opacity: 255 }, { ease: 'cubicOut' })
    .delay(READING_TIME)
    .to(FLY_TIME, { x, y, scale: 0.2 })
    .call(() => signNode.destroy())
    .start();
  stopTweens(mark.setScale(0));
  tween(mark)
    .delay(APPEAR_TIME + READING_TIME + FLY_TIME)
    .to(0.08, { scale: 1.2 })
    .to(0.08, { scale: 1 })
    .start();
}

/** How long a sign is shown on the table, and how long it flies to its player, in seconds. */
const [SHOW_TIME, MOVE_TIME] = [0.3, 0.5];

/** Reveals at a player's seat what they have chosen secretly, and moves it to their panel. */
export function moveSignToPanel(place: Node, sign: Node): void {
  const { x, y } = sign;
  const from = sign.parent!.toLocal(place.worldPosition);
  sign.setPosition(from.x, from.y).setScale(2);
  tween(sign).delay(SHOW_TIME).to(MOVE_TIME, { x, y, scale: 1 }, { ease: 'quadIn' }).start();
}
