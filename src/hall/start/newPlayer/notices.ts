/*
 * Turns rewards into lines of text that are all built at once but stay hidden until their turns
 * come. All lines share one container, which belongs to a single call and is destroyed when the
 * last line has ended.
 */
import { D } from '../../../core/config/D.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { group, text } from '../../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { INK } from '../../../ui/kit/palette.ts';

const LINE_HEIGHT = 40;
const CONTAINER_NAME = 'notices';

const notice = (message: string) =>
  darkPanel(
    { size: [380, 38], radius: 19, hidden: true },
    { text: text(message, { fontSize: 22, weight: 700, color: INK.sum }) },
  );

/**
 * Shows one line for each reward received. The lines rise to their places one after another. Resolves when all of them
 * are done.
 */
export async function playNotices(parent: Node, rewards: readonly Prop[]): Promise<void> {
  // Lines left over from an earlier call would overlap the new ones.
  parent.child(CONTAINER_NAME)?.destroy();
  const container = buildNode(group({}, {}), CONTAINER_NAME, parent);
  await Promise.all(
    rewards.map(({ prop_id, prop_num }, i) => {
      const line = buildNode(
        notice(`恭喜获得, ${D.itemList[prop_id]?.itemName ?? ''}x${prop_num}`),
        'toast',
        container,
      );
      // The third line (i = 2) waits 0.4 seconds, then rises for 0.4 seconds to y = 120. From the
      // ninth line on, the rise takes the minimum of 0.1 seconds.
      return tween(line)
        .delay(0.2 * i)
        .call(() => {
          line.active = true;
        })
        .to(Math.max(0.1, 0.5 - 0.05 * i), { x: 0, y: 200 - LINE_HEIGHT * i })
        .delay(0.1)
        .ended();
    }),
  );
  container.destroy();
}
