import type { Node } from '../../engine/Node.ts';
import { textWidth } from '../../engine/text/measure.ts';
import { tween } from '../../engine/tween.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { bubble } from '../../ui/kit/elements/surfaces.ts';
import { make } from '../../ui/kit/layout.ts';
import type { View } from '../protocol/seats.ts';
import { type ChatFrame, framed } from './chatFrames.ts';
import { atSeat, besidePanel, inward, seatPlace } from './SeatPlace.ts';

const SECONDS = 2;
/** Where the bubble begins, from the middle of the panel towards the middle of the screen, and how high it stands. */
const BESIDE = { wide: [-96, 80], high: [56, 78] } as const;
/** Above the panel at the upper edge is no room, and below it a neighbour may be speaking. */
const UPPER = 200;
/** There it stands beside the panel, so much lower that no emote is cut. */
const LOWER = -20;

/** The middle of something so wide, as seen from the panel's middle. */
function spotOf(view: View, width: number): [x: number, y: number] {
  const place = seatPlace(view);
  if (place.at[1] > UPPER) return [besidePanel(view, width)[0], LOWER];
  const [begins, y] = BESIDE[place.shape];
  return [inward(place) * (begins + width / 2), y];
}

/** It points to the player. */
const tailOf = (view: View) => (inward(seatPlace(view)) > 0 ? 'left' : 'right');

/** What somebody says or feels, at his panel; it replaces what stands there. */
function show(parent: Node, view: View, part: Parameters<typeof make>[0], width: number, higher = 0): void {
  const name = `speech${view}`;
  parent.child(name)?.destroy();
  const seat = make(atSeat(view, { part }), name, parent);
  const [x, y] = spotOf(view, width);
  const node = seat
    .child('part')!
    .setPosition(x, y + higher)
    .setScale(0);
  tween(node)
    .to(0.2, { scale: 1 }, { ease: 'backOut' })
    .delay(SECONDS)
    .call(() => seat.destroy())
    .start();
}

/** Some have dressed what they say. */
export function say(parent: Node, view: View, words: string, frame: ChatFrame | null = null): void {
  const width = Math.round(textWidth(words, { font: 'text', weight: 700, size: 24, spacing: 0 })) + (frame ? 64 : 48);
  const tail = tailOf(view);
  const part = frame
    ? framed(words, frame, { size: [Math.max(width, 80), 76], tail })
    : bubble(words, { size: [width, 62], tail });
  show(parent, view, part, width, seatPlace(view).speaks);
}

export function feel(parent: Node, view: View, emote: string): void {
  show(parent, view, image(`art://${emote}`, { size: [110, 110] }), 110);
}
