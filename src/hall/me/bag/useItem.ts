import { ItemType } from '../../../core/constants/items.ts';
import { kShopMenu } from '../../../core/constants/menus.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { navTo } from '../../../core/tools/navigation.ts';
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import { successOrNull, successOrShowRefusal } from '../../../core/tools/replies.ts';
import type { BagItem } from '../../../core/wire/hall/bag.ts';
import { hub } from '../../../hub.ts';
import type { ItemRow } from '../../../services/player/items.ts';
import { showForm } from '../../../ui/forms/showForm.ts';

declare module '../../../services/player/items.ts' {
  interface ItemRow {
    /** 1 if the item can be used from the bag. */
    useType?: number;
    /** What happens when the item is used; see `EFFECTS`. */
    effectType?: number;
  }
}
declare module '../../../core/wire/hall/bag.ts' {
  interface BagItem {
    /** For items that lead to another window: the id of its row in `systemUI`. */
    effect_parameter?: number;
  }
}

/** Types of items that can be used from the bag. */
const USABLE: number[] = [2, ItemType.USABLE, 29];

export const isUsable = (item: ItemRow | undefined): boolean => item?.useType === 1 && USABLE.includes(item.itemType);

const toast = (words: string) => hub.UiToast.showToast(words);

/** Returns an effect that uses up one item, and shows `successText` if that succeeds. */
const consumeItem =
  (successText: string) =>
  async ({ item_id }: BagItem): Promise<void> => {
    const reply = await hub.userBagManager.useUp([{ prop_id: item_id, prop_num: 1 }]);
    if (reply) toast(successOrNull(reply) ? successText : '使用失败');
  };

const askAddress = ({ item_id }: BagItem) => void showForm('uimatchtelinfo', item_id);

type Effects = Record<number, ((entry: BagItem) => unknown) | undefined>;

const EFFECTS: Effects = {
  1: ({ effect_parameter = 0 }) => {
    if (globalData.deskID > 0) toast('牌桌内无法跳转');
    else navTo(effect_parameter);
  },
  // Combines all pieces into one item.
  4: async ({ item_id, num }) => {
    successOrShowRefusal(await hub.userBagManager.combineProp([{ prop_id: item_id, prop_num: num }]));
  },
  5: consumeItem('使用成功，请查询您的邮件'),
  6: ({ item_id }) => void showForm('UiPhoneCharge', item_id),
  7: consumeItem('使用成功'),
  8: () => void showForm('uiShoppingMallEx', kShopMenu.ASSISTANT),
  9: askAddress,
  18: askAddress,
};

const requests = new OneAtATime();

/** `overrides` replaces the usual effects for the calling window. A double tap uses up only one item. */
export async function useItem(entry: BagItem, { effectType = 0 }: ItemRow, overrides: Effects = {}): Promise<void> {
  await requests.run(async () => (effectType in overrides ? overrides : EFFECTS)[effectType]?.(entry));
}
