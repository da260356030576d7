import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { QUALITIES, type Quality } from '../../ui/kit/palette.ts';
import { rewardSquare } from '../../ui/kit/skins/parts.ts';
import { itemConfig, SONG_JING } from '../model/itemConfig.ts';

/** By level; an opening card has none, and is the dearest. */
const LEVELS: readonly Quality[] = ['heirloom', 'rare', 'precious', 'heirloom', 'heirloom', 'heirloom'];

export const itemQuality = (id: number): Quality => LEVELS[itemConfig[id]?.level ?? 0]!;

/** Of the battle rooms' coins and items alike. */
export function itemPicture(id: number): string {
  return id === SONG_JING ? 'art://item-crystal-some' : `ui_act_bgbjg://static/icon/${itemConfig[id]?.icon}`;
}

/** An item in a cell of the kit: its level shows in the frame. */
export function showItem(cell: Node, id: number, words = ''): void {
  const quality = itemQuality(id);
  cell.need(Sprite).picture = rewardSquare(quality, sizeOf(cell).width);
  cell.child('icon')!.need(Sprite).picture = pictureAt(itemPicture(id));
  cell.child('num')!.need(Label).assign({ text: words, outline: QUALITIES[quality][3] });
}
