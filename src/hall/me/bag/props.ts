import { D } from '../../../core/config/D.ts';
import { formatDate } from '../../../core/tools/times.ts';
import type { BagItem } from '../../../core/wire/hall/bag.ts';
import { hub } from '../../../hub.ts';
import { showReward } from '../../widgets/rewardCells.ts';
import type { BagEntry, BagSource } from './Thing.ts';
import { isUsable, useItem } from './useItem.ts';

const itemNameOf = ({ item_id, item_name }: BagItem): string => item_name || D.itemList[item_id]?.itemName || '';

const expireText = (seconds: number): string =>
  `有效期：${seconds ? formatDate('yyyy/MM/dd hh:mm:ss', seconds * 1000) : '永久'}`;

function toBagEntry(entry: BagItem): BagEntry {
  const { item_id: id, num } = entry;
  const row = D.itemList[id]!;
  return {
    id,
    name: itemNameOf(entry),
    amount: `拥有 ${num}${row.itemUnit ?? ''}`,
    description: row.itemDes ?? '',
    until: expireText(entry.expire_time),
    picture: row.itemIcon,
    // A getter, so that cells redrawn after the player has looked at the item no longer mark it as new.
    get isNew() {
      return entry.new_flag === 1;
    },
    show: (cell) => showReward(cell, { prop_id: id, prop_num: num }),
    onViewed: () => {
      hub.userBagManager.currentItemId = id;
      if (entry.new_flag === 1) void hub.userBagManager.lookAtItem(entry);
    },
    use: isUsable(row) ? () => void useItem(entry, row) : undefined,
  };
}

/** The player's items, with their descriptions and the action for using them. */
export const playerItems: BagSource = {
  all: () =>
    [...hub.userBagManager.userBagMap.values()]
      .filter(({ item_id, num }) => num > 0 && D.itemList[item_id]?.showType === 1)
      .map(toBagEntry),
  pull: () => hub.userBagManager.getUserBag(0),
};
