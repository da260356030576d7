import type { Node } from '../../../engine/Node.ts';
import { type Person, showPerson } from '../../../services/player/showPlayer.ts';
import { group, image } from '../../../ui/kit/elements/basic.ts';
import { nick } from '../../../ui/kit/elements/nick.ts';
import { fieldsOf, type NodeProps, withOwnFields } from '../../../ui/kit/layout.ts';

const HEAD_SIZE = 60;

/**
 * A player in a list row: portrait, with name and VIP badge to its right. There is room for a line of text below the
 * name. `width` is the maximum width of the name.
 */
export const playerTag = withOwnFields((place: NodeProps = {}, width = 152) =>
  group(place, {
    'head@Sprite': image('art://face-01', { size: [HEAD_SIZE, HEAD_SIZE] }),
    'nick@Label': nick(width, { at: [HEAD_SIZE / 2 + 12, 13], anchor: [0, 0.5], fontSize: 22, weight: 700 }),
    'vip@Sprite': image(null, { at: [HEAD_SIZE / 2 + 196, 14], size: [64, 27] }),
  }),
);

/** Shows a player in a tag. Can be called again when a list reuses the tag; only the player passed last is shown. */
export function showPlayerTag(tag: Node, person: Person): void {
  const { head, vip, nick: name } = fieldsOf(tag, playerTag);
  void showPerson(person, { head, vip, name });
}
