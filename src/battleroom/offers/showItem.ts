import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { QUALITIES, type Quality } from '../../ui/kit/palette.ts';
import { rewardSquare } from '../../ui/kit/skins/parts.ts';
import { BattleUtils } from '../model/BattleUtils.ts';
import { E_TIME_TYPE, itemConfig, SONG_JING } from '../model/itemConfig.ts';

/** By level; an opening card has none, and is the dearest. */
const LEVELS: readonly Quality[] = ['heirloom', 'rare', 'precious', 'heirloom', 'heirloom', 'heirloom'];

export const itemQuality = (id: number): Quality => LEVELS[itemConfig[id]?.level ?? 0]!;

/** Of the battle rooms' coins and items alike. */
export function itemPicture(id: number): string {
  return id === SONG_JING ? 'art://item-crystal-some' : `ui_act_bgbjg://static/icon/${itemConfig[id]?.icon}`;
}

/** How much of it there is; of what lasts, how long. */
export function amountOf(id: number, num: number): string {
  if (id === SONG_JING) return BattleUtils.numToTxtForM(num);
  const timeType = itemConfig[id]?.timeType;
  if (timeType === E_TIME_TYPE.PERMANENT) return '永久';
  return timeType === E_TIME_TYPE.THIRTY_DAYS ? `${num}天` : `${num}`;
}

/** An item in a cell of the kit: its level shows in the frame. */
export function showItem(cell: Node, id: number, words = ''): void {
  const quality = itemQuality(id);
  cell.need(Sprite).picture = rewardSquare(quality, sizeOf(cell).width);
  cell.child('icon')!.need(Sprite).picture = pictureAt(itemPicture(id));
  cell.child('num')!.need(Label).assign({ text: words, outline: QUALITIES[quality][3] });
}
