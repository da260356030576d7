import { Particles } from '../../../engine/animation/Particles.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { Button } from '../../../engine/widgets/Button.ts';
import { hub } from '../../../hub.ts';
import { group, image, withComponent } from '../../../ui/kit/elements/basic.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { Effect, playEffect, waitAtMost } from '../views/effects.ts';

const BOX_SIZE = [112, 112] as const;
/** Movements of a box that is about to burst. */
const WOBBLE = [
  { seconds: 0.04, angle: 16 },
  { seconds: 0.08, angle: -16 },
  { seconds: 0.06, angle: 8 },
  { seconds: 0.04, angle: -8 },
  { seconds: 0.02, angle: 0 },
];

/** A box that the player can bomb in a raid, and that may contain hammers. */
export const raidBox = withComponent(
  group(
    { size: BOX_SIZE },
    {
      'closed@': image('art://item-box-closed', { size: BOX_SIZE }),
      'open@Sprite': image('art://item-box-open', { size: BOX_SIZE, hidden: true }),
    },
  ),
  'Button',
  Button,
);

export function setBoxOpen(box: Node, isOpen: boolean): void {
  const { closed, open } = fieldsOf(box, raidBox);
  stopTweens(closed);
  closed.angle = 0;
  closed.active = !isOpen;
  open.node.active = isOpen;
}

/** Opens a box that a bomb has hit. The open box is gray if there are no hammers in it. */
export async function burstBox(box: Node, hasHammers: boolean): Promise<void> {
  const { closed, open } = fieldsOf(box, raidBox);
  open.grey = !hasHammers;
  hub.AudioHelper.Self?.playClip('audio_town://town_openbox');

  const explosion = playEffect(box, Effect.BOMB_EXPLOSION);
  box.ensureComponent(Particles).play('town_splinters');

  const wobble = tween(closed);
  for (const { seconds, angle } of WOBBLE) wobble.to(seconds, { angle });
  await waitAtMost(1, wobble.ended());
  if (box.isValid) setBoxOpen(box, true);
  await explosion;
}
