import type { EntranceVariant } from '../../../core/constants/ActBtnEntrance.ts';
import type { Node } from '../../../engine/Node.ts';
import { Button } from '../../../engine/widgets/Button.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { ActivityButton } from '../../../services/activity/ActivityButton.ts';
import { actBtnTimeComponent } from '../../../services/activity/actBtnTimeComponent.ts';
import type { ActivityKind } from '../../../services/activity/kinds.ts';
import { element, fittedImage, image, text } from '../../../ui/kit/elements/basic.ts';
import { badge, dot } from '../../../ui/kit/elements/marks.ts';
import { buildNode, type Element } from '../../../ui/kit/layout.ts';
import { INK, NIGHT } from '../../../ui/kit/palette.ts';
import { dayPlate } from '../../../ui/kit/skins/days.ts';

/** Side length of the picture on an activity's button, by variant of the button. */
const PICTURE_SIDES: Record<'normal' | EntranceVariant, number> = {
  small: 44,
  normal: 60,
  c10ttlTaskCenter: 60,
  user_back: 84,
  big: 116,
};
const PLATE_HEIGHT = 28;
/** How far the plate with the activity's name covers the bottom of the picture. */
const PLATE_OVERLAP = 4;
const TIME_HEIGHT = 24;
const timeStyle = { fontSize: 20, weight: 700, color: INK.cream, outline: NIGHT, outlineWidth: 5 } as const;

function addCountdown(button: Node, y: number): void {
  const label = buildNode(text('', { ...timeStyle, at: [0, y], hidden: true }), 'cutTime', button);
  button.addComponent(actBtnTimeComponent, { cutTime: label.component(Label) });
}

/**
 * The button of an activity: its picture above its name, and the alternative texts, countdown and red dot that a bar
 * can show on it.
 */
export function entryButton(
  kind: ActivityKind,
  variant: 'normal' | EntranceVariant = 'normal',
): Element<'Button' | 'UITransform'> {
  const side = PICTURE_SIDES[variant];
  const width = Math.max(92, side + 8);

  // From top to bottom: the picture, the plate with the name, and the countdown if there is one.
  const timeHeight = kind.countsDown ? TIME_HEIGHT : 0;
  const height = side - PLATE_OVERLAP + PLATE_HEIGHT + timeHeight;
  const top = height / 2;
  const bottom = -height / 2;
  const picture = { at: [0, top - side / 2], size: [side, side] } as const;
  const plate = { at: [0, bottom + timeHeight + PLATE_HEIGHT / 2], size: [width, PLATE_HEIGHT], round: true } as const;

  return element<'Button'>({ size: [width, height] }, (node) => {
    // In the window for returning players, the bar marks the activity whose page is shown next to it.
    const highlight =
      variant === 'user_back'
        ? buildNode(image(dayPlate('today'), { size: [width + 32, height + 18], hidden: true }), 'chosen', node)
        : null;

    const icon = buildNode(fittedImage(`art://${kind.icon}`, picture), 'icon', node).component(Sprite)!;
    buildNode(badge(kind.name, 'red', plate), 'name', node);

    const texts: Record<string, Node> = {};
    for (const [name, alternativeText] of Object.entries(kind.texts ?? {})) {
      texts[name] = buildNode(badge(alternativeText, 'red', { ...plate, hidden: true }), name, node);
    }

    const addEnvelope = () => {
      const sprite = buildNode(image(`art://${kind.icon}`, { ...picture, hidden: true }), 'envelope', node);
      // This plate covers the one with the name. Its position is relative to the picture.
      const plateAt = [0, plate.at[1] - picture.at[1]] as const;
      buildNode(badge('', 'red', { ...plate, at: plateAt }), 'plate', sprite);
      const tip = buildNode(text('', { at: plateAt, fontSize: 20, weight: 700, color: INK.cream }), 'tip', sprite);
      return { sprite: sprite.component(Sprite)!, tip: tip.component(Label)! };
    };
    const waiting = kind.countsHands ? addEnvelope() : null;
    const ready = kind.countsHands ? addEnvelope() : null;

    if (kind.countsDown) addCountdown(node, bottom + TIME_HEIGHT / 2 - 2);
    const redDot = buildNode(dot({ at: [width / 2 - 12, top - 8] }), 'redPoint', node);
    node.addComponent(ActivityButton, { icon, redDot, texts, waiting, ready, highlight });
    node.addComponent(Button);
  });
}
