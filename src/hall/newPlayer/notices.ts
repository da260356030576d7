import { D } from '../../core/config/D.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { group, text } from '../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../ui/kit/elements/surfaces.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';

/** Final position of the first line that announces a reward, and the distance between two lines. */
const FIRST_LINE_Y = 200;
const LINE_HEIGHT = 40;
/** Delay from one line that announces a reward to the next, in seconds. */
const LINE_DELAY = 0.2;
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
  parent.child(CONTAINER_NAME)?.destroy();

  const container = buildNode(group({}, {}), CONTAINER_NAME, parent);
  const lines = rewards.map(({ prop_id, prop_num }) => {
    const itemName = D.itemList[prop_id]?.itemName ?? '';
    return buildNode(notice(`恭喜获得, ${itemName}x${prop_num}`), 'toast', container);
  });

  await Promise.all(lines.map(raiseLine));
  container.destroy();
}

/**
 * Shows a line that announces a reward when it is its turn, and moves it to its place. Lower lines have a shorter
 * distance to move, so they take less time.
 */
function raiseLine(line: Node, index: number): Promise<void> {
  const show = () => {
    line.active = true;
  };

  const seconds = Math.max(0.1, 0.5 - 0.05 * index);
  return tween(line)
    .delay(LINE_DELAY * index)
    .call(show)
    .to(seconds, { x: 0, y: FIRST_LINE_Y - LINE_HEIGHT * index })
    .delay(0.1)
    .ended();
}
