import { D } from '../../core/config/D.ts';
import { findPicture, registerPictures } from '../../engine/assets/pictures.ts';
import type { Picture } from '../../engine/Picture.ts';
import { hub } from '../../hub.ts';
import { element, image, text } from '../../ui/kit/elements/basic.ts';
import { buildNode, type Element } from '../../ui/kit/layout.ts';
import { INK } from '../../ui/kit/palette.ts';
import { mjTools } from '../mjTools.ts';
import type { View } from '../protocol/seats.ts';

/** Describes the picture of a chat frame. It is used at half its size, which suits a single line of text. */
const bubblePicture = (name: string) => ({
  width: 120,
  height: 60,
  border: [38, 24, 38, 28] as const,
  source: `/art/chat-bubble-${name}.svg`,
});

registerPictures({
  'ui_hall://static/chatFrame/chatframe_2120002': bubblePicture('lantern'),
  'ui_hall://static/chatFrame/chatframe_2120003': bubblePicture('bamboo'),
  'ui_hall://static/chatFrame/chatframe_2120004': bubblePicture('night'),
});

export interface ChatFrame {
  picture: Picture;
  color: string;
}

/**
 * Returns the chat frame that a player has equipped; null for the standard one. Unlike most other skins, chat frames are
 * also shown in friend rooms.
 */
export function chatFrameOf(view: View): ChatFrame | null {
  const uid = mjTools.getuidBySite(mjTools.index_2_site(view));
  if (uid <= 0) return null;

  const equippedFrame = D.itemDress[hub.userManager.getLocalUserData(uid).chat_pop];
  const { dressPrefab: address = '', font_color: color = INK.main } = equippedFrame ?? {};
  const picture = findPicture(address);
  return picture ? { picture, color } : null;
}

/**
 * Returns text in a chat frame. The frame's tail, which points to the speaker, is drawn on the left. If it has to be on
 * the right, the frame is mirrored.
 */
export function framedText(
  words: string,
  { picture, color }: ChatFrame,
  { size, tail }: { size: readonly [number, number]; tail?: 'left' | 'right' },
): Element<'UITransform'> {
  return element({ size }, (node) => {
    buildNode(image(picture, { size }), 'frame', node).scaleX = tail === 'right' ? -1 : 1;
    buildNode(text(words, { at: [0, 4], weight: 700, color }), 'text', node);
  });
}
