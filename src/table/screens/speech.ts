import type { Node } from '../../engine/Node.ts';
import { textWidth } from '../../engine/text/measure.ts';
import { tween } from '../../engine/tween.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { bubble } from '../../ui/kit/elements/surfaces.ts';
import { buildNode, type Element, fieldsOf } from '../../ui/kit/layout.ts';
import type { View } from '../protocol/seats.ts';
import { type ChatFrame, framedText } from './chatFrames.ts';
import { atSeat, inwardDirection, positionBesidePanel, seatPlace } from './SeatPlace.ts';

const SHOW_SECONDS = 2;
const EMOTE_SIZE = 110;
/**
 * Where a speech bubble starts, relative to the center of the speaker's panel: horizontally towards the middle of the
 * screen, then vertically.
 */
const BUBBLE_START = { wide: [-96, 80], high: [56, 78] } as const;
/** Panels above this height have no room for a speech bubble above them, so it is shown next to them. */
const MAX_HEIGHT = 200;
/** Vertical offset of speech bubbles next to a panel: low enough that no emote is cut off. */
const SIDE_OFFSET = -20;

/** Returns the center of a player's speech bubble of this width, relative to the center of their panel. */
function bubblePosition(view: View, width: number): [x: number, y: number] {
  const place = seatPlace(view);
  const [, panelY] = place.at;
  const hasRoomAbove = panelY <= MAX_HEIGHT;
  if (hasRoomAbove) {
    const [usualStartX, y] = BUBBLE_START[place.shape];
    const startX = place.chatStartX ?? usualStartX;
    return [inwardDirection(place) * (startX + width / 2), y];
  }

  const [x] = positionBesidePanel(view, width);
  return [x, SIDE_OFFSET];
}

/** Returns the side of a speech bubble that has the tail, which points to the speaker. */
const tailOf = (view: View) => (inwardDirection(seatPlace(view)) > 0 ? 'left' : 'right');

/** Shows a message or an emote at a player's panel, in place of the previous one. */
function showAtPanel(
  parent: Node,
  view: View,
  { content, width, offsetY = 0 }: { content: Element<any>; width: number; offsetY?: number },
): void {
  const name = `speech${view}`;
  parent.child(name)?.destroy();

  const layout = atSeat(view, { 'content@': content });
  const seat = buildNode(layout, name, parent);

  const [x, y] = bubblePosition(view, width);
  const contentNode = fieldsOf(seat, layout).content;
  contentNode.setPosition(x, y + offsetY).setScale(0);
  tween(contentNode)
    .to(0.2, { scale: 1 }, { ease: 'backOut' })
    .delay(SHOW_SECONDS)
    .call(() => seat.destroy())
    .start();
}

/** Shows a message, in a chat frame if the player has equipped one. */
export function showChatBubble(parent: Node, view: View, words: string, frame: ChatFrame | null = null): void {
  const wordsWidth = Math.round(textWidth(words, { font: 'text', weight: 700, size: 24, spacing: 0 }));
  const sideMargins = frame ? 64 : 48;
  const width = wordsWidth + sideMargins;

  const tail = tailOf(view);
  const content = frame
    ? framedText(words, frame, { size: [Math.max(width, 80), 76], tail })
    : bubble(words, { size: [width, 62], tail });

  const { chatOffsetY: offsetY } = seatPlace(view);
  showAtPanel(parent, view, { content, width, offsetY });
}

export function showEmoteBubble(parent: Node, view: View, emote: string): void {
  const content = image(`art://${emote}`, { size: [EMOTE_SIZE, EMOTE_SIZE] });
  const { emoteOffsetY: offsetY } = seatPlace(view);
  showAtPanel(parent, view, { content, width: EMOTE_SIZE, offsetY });
}
