import { D, rowsOf } from '../../../core/config/D.ts';
import { kOrnamentType } from '../../../core/constants/dress.ts';
import { ItemType } from '../../../core/constants/items.ts';
import { settingHelper } from '../../../core/records/SettingHelper.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import { formatDate } from '../../../core/tools/times.ts';
import type { BagItem, DressItem } from '../../../core/wire/hall/bag.ts';
import { hub } from '../../../hub.ts';
import { BagItemType } from '../../../services/player/bag.ts';
import type { ItemRow } from '../../../services/player/items.ts';
import { me } from '../../../services/player/me.ts';
import { readJsonText } from '../../../services/shared/jsonText.ts';
import { ItemEffect } from './useItem.ts';

declare module '../../../services/player/items.ts' {
  interface ItemRow {
    /** How the item is obtained, in a few words; `getInfo` explains it in a sentence. */
    buttonDes?: string;
  }
}

const { DESK_CLOTH, TILE_BACK, HEAD_FRAME } = ItemType;
/** Item types that have a page of their own in the bag. */
const PAGE_ITEM_TYPES: number[] = [DESK_CLOTH, TILE_BACK, HEAD_FRAME];
/**
 * Returns the item ids for each page of the bag. The last page contains the player's items that have no page of their
 * own, except for hidden ones.
 */
export function hallBagPages(): number[][] {
  const rows = rowsOf<ItemRow>(D.itemList).sort((a, b) => a.itemId - b.itemId);
  const pages = PAGE_ITEM_TYPES.map((type) => rows.filter(({ itemType }) => itemType === type));

  const otherItems = rows.filter(({ itemId, itemType, showType }) => {
    const hasOwnPage = PAGE_ITEM_TYPES.includes(itemType);
    const isHidden = showType !== 1;
    return !hasOwnPage && !isHidden && hub.userBagManager.getValidItemCountById(itemId) > 0;
  });

  return [...pages, otherItems].map((page) => page.map(({ itemId }) => itemId));
}

/** Returns the player's own item or skin for this row of the config table, or undefined if they don't own it. */
export function ownedItem({ itemId, effectType, effectParameter = 0 }: ItemRow): BagItem | DressItem | undefined {
  const { userBagMap, userDressMap } = hub.userBagManager;
  return effectType === ItemEffect.GRANT_SKIN ? userDressMap.get(effectParameter) : userBagMap.get(itemId);
}

/** Whether the item is equipped; null if it can't be equipped. */
export function isEquipped({ itemId, itemType, effectParameter }: ItemRow): boolean | null {
  const { deskConfig, paibeiConfig } = hub.userBagManager;
  if (itemType === DESK_CLOTH) return deskConfig[itemId] === settingHelper.desk_select;
  if (itemType === TILE_BACK) return paibeiConfig[itemId] === settingHelper.pai_select;
  if (itemType === HEAD_FRAME) return effectParameter === me().head_frame;
  return null;
}

/** Equips a table cloth, a tile back or a head frame. Returns false if the request fails or the server refuses. */
export async function equipItem({ itemId, itemType, effectParameter = 0 }: ItemRow): Promise<boolean> {
  const { deskConfig, paibeiConfig } = hub.userBagManager;

  // Table cloths and tile backs are only stored in the settings of this device.
  if (itemType === DESK_CLOTH) settingHelper.desk_select = deskConfig[itemId] ?? 0;
  if (itemType === TILE_BACK) settingHelper.pai_select = paibeiConfig[itemId] ?? 0;
  if (itemType !== HEAD_FRAME) return true;

  const dress = { equip_type: kOrnamentType.HEAD_FRAME, equip_id: effectParameter };
  const isAccepted = await hub.userBagManager.useDress(dress);
  if (!isAccepted) return false;

  hub.UiToast.showToast('使用成功');
  return true;
}

const [HOUR, DAY] = [3600, 86_400];

/** Describes how long an item is still valid. */
export function validityText(row: ItemRow, item: BagItem | DressItem): string {
  if (row.labelType === BagItemType.Coupon) return 'coupon' in item ? describeFirstExpiry(row, item.coupon) : '';
  if (!item.expire_time) return '有效期：永久';

  const secondsLeft = item.expire_time - serverTime.now() / 1000;
  if (secondsLeft <= 0) return '已过期';
  if (secondsLeft <= HOUR) return '有效期：不足一小时';
  if (secondsLeft <= DAY) return `有效期：${Math.floor(secondsLeft / HOUR)}小时`;

  return `有效期：${Math.floor(secondsLeft / DAY)}天${Math.floor((secondsLeft % DAY) / HOUR)}小时`;
}

/** Describes how many coupons expire first, and when. `couponText` is a JSON text. */
function describeFirstExpiry({ itemName }: ItemRow, couponText = ''): string {
  if (!couponText) return '';
  const coupon = readJsonText<{ time: number; num: number }>(couponText);
  if (!coupon) return '';
  const { time, num } = coupon;
  return `其中${num}${itemName}将在\n${formatDate('yyyy.MM.dd hh:mm', time * 1000)}过期`;
}
