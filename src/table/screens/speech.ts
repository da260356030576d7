import type { Node } from '../../engine/Node.ts';
import { textWidth } from '../../engine/text/measure.ts';
import { tween } from '../../engine/tween.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { bubble } from '../../ui/kit/elements/surfaces.ts';
import { make } from '../../ui/kit/layout.ts';
import type { View } from '../protocol/seats.ts';
import { placeAt } from '../table.ts';
import { type ChatFrame, framed } from './chatFrames.ts';

/** Beside the panels: where the bubble's tail points from. */
const PLACES = [
  { at: [-470, -40], tail: 'left' },
  { at: [520, 186], tail: 'right' },
  { at: [-270, 262], tail: 'left' },
  { at: [-520, 186], tail: 'left' },
] as const;
const SECONDS = 2;

const placeOf = (view: View) => placeAt(view)?.speech ?? PLACES[view];

/** What somebody says or feels, at his place; it replaces what stands there. */
function show(parent: Node, view: View, part: Parameters<typeof make>[0], width: number): void {
  const place = placeOf(view);
  if (!place) return;
  parent.child(`speech${view}`)?.destroy();
  const node = make(part, `speech${view}`, parent);
  const side = place.tail === 'left' ? 1 : -1;
  node.setPosition(place.at[0] + (side * width) / 2, place.at[1]).setScale(0);
  tween(node)
    .to(0.2, { scale: 1 }, { ease: 'backOut' })
    .delay(SECONDS)
    .call(() => node.destroy())
    .start();
}

/** Some have dressed what they say. */
export function say(parent: Node, view: View, words: string, frame: ChatFrame | null = null): void {
  const width = Math.round(textWidth(words, { font: 'text', weight: 700, size: 24, spacing: 0 })) + (frame ? 64 : 48);
  const tail = placeOf(view)?.tail;
  const part = frame
    ? framed(words, frame, { size: [Math.max(width, 80), 76], tail })
    : bubble(words, { size: [width, 62], tail });
  show(parent, view, part, width);
}

export function feel(parent: Node, view: View, emote: string): void {
  show(parent, view, image(`art://${emote}`, { size: [110, 110] }), 110);
}
