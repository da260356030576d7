import { pictureAt } from '../../engine/assets/pictures.ts';
import type { Node } from '../../engine/Node.ts';
import { Sprite } from '../../engine/widgets/Sprite.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { iconOf } from '../../ui/kit/elements/basic.ts';
import { numberOf } from '../../ui/kit/elements/rewards.ts';
import { QUALITIES, type Quality } from '../../ui/kit/palette.ts';
import { rewardSquare } from '../../ui/kit/skins/parts.ts';
import { BattleUtils } from '../model/BattleUtils.ts';
import { E_TIME_TYPE, itemConfig, SONG_JING } from '../model/itemConfig.ts';

/** The quality shown for each item level. Items without a level, such as coins, are shown with the highest quality. */
const LEVEL_QUALITIES: readonly Quality[] = ['heirloom', 'rare', 'precious', 'heirloom', 'heirloom', 'heirloom'];

export const itemQuality = (id: number): Quality => LEVEL_QUALITIES[itemConfig[id]?.level ?? 0]!;

/** Returns the picture of an item, or of the battle rooms' coins. */
export function itemPicture(id: number): string {
  return id === SONG_JING ? 'art://item-pine-crystals' : `ui_act_bgbjg://static/icon/${itemConfig[id]?.icon}`;
}

/** Returns the amount of an item as text. For an item with a duration, this is how long it lasts. */
export function itemAmountText(id: number, num: number): string {
  if (id === SONG_JING) return BattleUtils.numToTxtForM(num);
  const timeType = itemConfig[id]?.timeType;
  if (timeType === E_TIME_TYPE.PERMANENT) return '永久';
  return timeType === E_TIME_TYPE.THIRTY_DAYS ? `${num}天` : `${num}`;
}

/** Shows an item in a reward cell, with a frame for its quality. */
export function showItem(cell: Node, id: number, amountText = ''): void {
  const quality = itemQuality(id);
  cell.ensureComponent(Sprite).picture = rewardSquare(quality, transformOf(cell).width);
  iconOf(cell).picture = pictureAt(itemPicture(id));
  numberOf(cell).assign({ text: amountText, outline: QUALITIES[quality][3] });
}
