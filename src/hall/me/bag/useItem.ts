import { D } from '../../../core/config/D.ts';
import { ItemType } from '../../../core/constants/items.ts';
import { kShopMenu } from '../../../core/constants/menus.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { navTo } from '../../../core/tools/navigation.ts';
import { OneAtATime } from '../../../core/tools/OneAtATime.ts';
import { successOrNull, successOrShowRefusal } from '../../../core/tools/replies.ts';
import type { BagItem } from '../../../core/wire/hall/bag.ts';
import { hub } from '../../../hub.ts';
import type { ItemRow } from '../../../services/player/items.ts';
import { showFailedUse } from '../../../services/player/showFailedUse.ts';
import { showForm } from '../../../ui/forms/showForm.ts';

declare module '../../../services/player/items.ts' {
  interface ItemRow {
    /** 1 if the item can be used from the bag. */
    useType?: number;
    /** What happens when the item is used, as `ItemEffect`. */
    effectType?: number;
  }
}

/** What happens when an item is used, by its `effectType`. */
export const ItemEffect = {
  OPEN_WINDOW: 1,
  /** The item stands for a skin, whose id is its `effectParameter`. */
  GRANT_SKIN: 3,
  /** Combines several pieces into a whole item. */
  COMBINE: 4,
  GET_CONTENT_BY_MAIL: 5,
  CHARGE_PHONE: 6,
  GET_CONTENT: 7,
  OPEN_SHOP: 8,
  /** Two kinds of prizes for which the player has to fill in a form with their contact details. */
  ASK_ADDRESS_9: 9,
  ASK_ADDRESS_18: 18,
} as const;

/** `itemType` of items that can be used from the bag. */
const USABLE: number[] = [2, ItemType.USABLE, 29];

export const isUsable = (item: ItemRow | undefined): boolean => item?.useType === 1 && USABLE.includes(item.itemType);

const toast = (words: string) => hub.UiToast.showToast(words);

/** Returns an effect that uses up one item, and shows `successText` if that succeeds. */
const consumeItem =
  (successText: string) =>
  async ({ item_id }: BagItem): Promise<void> => {
    const reply = await hub.userBagManager.useUp([{ prop_id: item_id, prop_num: 1 }]);
    if (successOrNull(reply)) toast(successText);
    else if (reply) showFailedUse(reply);
  };

const askAddress = ({ item_id }: BagItem) => showForm('uimatchtelinfo', item_id);

type Effects = Record<number, ((entry: BagItem) => unknown) | undefined>;

const EFFECTS: Effects = {
  [ItemEffect.OPEN_WINDOW]: ({ item_id, effect_parameter }) => {
    if (globalData.deskID > 0) toast('牌桌内无法跳转');
    // The push message about a changed number of items may leave out the parameter.
    else navTo(effect_parameter ?? D.itemList[item_id]?.effectParameter ?? 0);
  },
  [ItemEffect.COMBINE]: async ({ item_id, num }) => {
    successOrShowRefusal(await hub.userBagManager.combineProp([{ prop_id: item_id, prop_num: num }]));
  },
  [ItemEffect.GET_CONTENT_BY_MAIL]: consumeItem('使用成功，请查询您的邮件'),
  [ItemEffect.CHARGE_PHONE]: ({ item_id }) => showForm('UiPhoneCharge', item_id),
  [ItemEffect.GET_CONTENT]: consumeItem('使用成功'),
  [ItemEffect.OPEN_SHOP]: () => showForm('uiShoppingMallEx', kShopMenu.ASSISTANT),
  [ItemEffect.ASK_ADDRESS_9]: askAddress,
  [ItemEffect.ASK_ADDRESS_18]: askAddress,
};

const requests = new OneAtATime();

/**
 * Uses an item from the bag. A window can pass `overrides` to replace some of the usual effects; an effect set to
 * undefined does nothing in that window. Further taps are ignored until the server has responded.
 */
export async function useItem(entry: BagItem, { effectType = 0 }: ItemRow, overrides: Effects = {}): Promise<void> {
  const effects = { ...EFFECTS, ...overrides };
  await requests.run(async () => effects[effectType]?.(entry));
}
