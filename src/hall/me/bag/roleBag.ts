import { formatDate } from '../../../core/tools/times.ts';
import { pictureAt } from '../../../engine/assets/pictures.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { iconOf } from '../../../ui/kit/elements/basic.ts';
import { numberOf } from '../../../ui/kit/elements/rewards.ts';
import { QUALITIES } from '../../../ui/kit/palette.ts';
import { rewardSquare } from '../../../ui/kit/skins/parts.ts';
import type { BagEntry, BagSource } from './Thing.ts';

type RoleItem = ReturnType<typeof hub.GameModel.role.getBackpackList>['data'][number];

/** `timeType` of items that are permanent or last thirty days. A player has only one of each. */
const SINGLE_TIME_TYPES = [1, 2];
/** Decides the color of the items' squares. Most items in the hall have the same quality. */
const QUALITY = 'rare';

function toBagEntry({ id, num, endtime }: RoleItem): BagEntry {
  const { title = '', icon, timeType = 0, itemDes = '' } = hub.GameModel.itemConfig[id] ?? {};
  const amount = SINGLE_TIME_TYPES.includes(timeType) ? '1个' : `${num}个`;
  const picture = icon ? `ui_act_bgbjg://static/icon/${icon}` : undefined;
  return {
    id,
    name: title,
    amount,
    description: itemDes,
    until: endtime ? formatDate('yyyy/MM/dd hh:mm:ss', endtime * 1000) : '永久',
    picture,
    isNew: false,
    show: (cell) => {
      cell.component(Sprite)!.picture = rewardSquare(QUALITY, transformOf(cell).width);
      iconOf(cell).picture = picture ? pictureAt(picture) : null;
      numberOf(cell).assign({ text: amount, outline: QUALITIES[QUALITY][3] });
    },
  };
}

/** The player's items in the battle rooms, except for the coins, which are shown everywhere. */
export const roleItems: BagSource = {
  all: () => {
    const { role, itemConfig } = hub.GameModel;
    return role
      .getBackpackList()
      .data.filter(({ id }) => itemConfig[id])
      .map(toBagEntry);
  },
  pull: () => hub.GameModel.role.fetchBackpack(),
};
