import type { Node } from '../../engine/Node.ts';
import { textWidth } from '../../engine/text/measure.ts';
import { tween } from '../../engine/tween.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { bubble } from '../../ui/kit/elements/surfaces.ts';
import { make } from '../../ui/kit/layout.ts';
import type { View } from '../protocol/seats.ts';
import { placeAt } from '../table.ts';
import { type ChatFrame, framed } from './chatFrames.ts';

type Point = readonly [x: number, y: number];

/** Where the bubble's tail points from, seen from the middle of the player's picture. */
const BESIDE = [
  { by: [100, 86], tail: 'left' },
  { by: [-34, 44], tail: 'right' },
  { by: [98, -56], tail: 'left' },
  { by: [34, 44], tail: 'left' },
] as const;
const SECONDS = 2;

function placeOf(view: View, [x, y]: Point) {
  const beside = BESIDE[view];
  return placeAt(view)?.speech ?? (beside && { at: [x + beside.by[0], y + beside.by[1]], tail: beside.tail });
}

/** What somebody says or feels, at his place; it replaces what stands there. */
function show(parent: Node, view: View, head: Point, part: Parameters<typeof make>[0], width: number): void {
  const place = placeOf(view, head);
  if (!place) return;
  parent.child(`speech${view}`)?.destroy();
  const node = make(part, `speech${view}`, parent);
  const side = place.tail === 'left' ? 1 : -1;
  node.setPosition(place.at[0]! + (side * width) / 2, place.at[1]!).setScale(0);
  tween(node)
    .to(0.2, { scale: 1 }, { ease: 'backOut' })
    .delay(SECONDS)
    .call(() => node.destroy())
    .start();
}

/** Some have dressed what they say. */
export function say(parent: Node, view: View, head: Point, words: string, frame: ChatFrame | null = null): void {
  const width = Math.round(textWidth(words, { font: 'text', weight: 700, size: 24, spacing: 0 })) + (frame ? 64 : 48);
  const tail = placeOf(view, head)?.tail;
  const part = frame
    ? framed(words, frame, { size: [Math.max(width, 80), 76], tail })
    : bubble(words, { size: [width, 62], tail });
  show(parent, view, head, part, width);
}

export function feel(parent: Node, view: View, head: Point, emote: string): void {
  show(parent, view, head, image(`art://${emote}`, { size: [110, 110] }), 110);
}
