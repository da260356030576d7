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

declare module '../../../services/player/items.ts' {
  interface ItemRow {
    /** How the item is obtained, in a few words; `getInfo` explains it in a sentence. */
    buttonDes?: string;
  }
}

const { DESK_CLOTH, TILE_BACK, HEAD_FRAME } = ItemType;
/** Item types that have a page of their own. */
const PAGE_ITEM_TYPES: number[] = [DESK_CLOTH, TILE_BACK, HEAD_FRAME];
/** `effectType` of items that grant a skin. */
const DRESS_EFFECT = 3;

/** Returns the item ids by page. The last page contains all other items that the player owns. */
export function hallBagPages(): number[][] {
  const rows = rowsOf<ItemRow>(D.itemList).sort((a, b) => a.itemId - b.itemId);
  const isOther = ({ itemType, itemId, showType }: ItemRow) =>
    !PAGE_ITEM_TYPES.includes(itemType) && showType === 1 && hub.userBagManager.getValidItemCountById(itemId) > 0;
  const pages = [
    ...PAGE_ITEM_TYPES.map((kind) => rows.filter(({ itemType }) => itemType === kind)),
    rows.filter(isOther),
  ];
  return pages.map((page) => page.map(({ itemId }) => itemId));
}

export function ownedItem({ itemId, effectType, effectParameter = 0 }: ItemRow): BagItem | DressItem | undefined {
  const { userBagMap, userDressMap } = hub.userBagManager;
  return effectType === DRESS_EFFECT ? userDressMap.get(effectParameter) : userBagMap.get(itemId);
}

/** Whether the item is equipped; null if it can't be equipped. */
export function isEquipped({ itemId, itemType, effectParameter }: ItemRow): boolean | null {
  const { deskConfig, paibeiConfig } = hub.userBagManager;
  if (itemType === DESK_CLOTH) return deskConfig[itemId] === settingHelper.desk_select;
  if (itemType === TILE_BACK) return paibeiConfig[itemId] === settingHelper.pai_select;
  return itemType === HEAD_FRAME ? effectParameter === me().head_frame : null;
}

/** Equips an item. Returns false if the request fails or the server refuses. */
export async function equipItem({ itemId, itemType, effectParameter = 0 }: ItemRow): Promise<boolean> {
  const { deskConfig, paibeiConfig } = hub.userBagManager;
  if (itemType === DESK_CLOTH) settingHelper.desk_select = deskConfig[itemId] ?? 0;
  if (itemType === TILE_BACK) settingHelper.pai_select = paibeiConfig[itemId] ?? 0;
  if (itemType !== HEAD_FRAME) return true;
  const dress = { equip_type: kOrnamentType.HEAD_FRAME, equip_id: effectParameter };
  if (!(await hub.userBagManager.useDress(dress))) return false;
  hub.UiToast.showToast('使用成功');
  return true;
}

const [HOUR, DAY] = [3600, 86_400];

/** Describes how long an item is still valid. */
export function validityText(row: ItemRow, { expire_time = 0, ...entry }: BagItem | DressItem): string {
  if (row.labelType === BagItemType.Coupon)
    return 'coupon' in entry && entry.coupon ? describeFirstExpiry(row, entry.coupon) : '';
  if (!expire_time) return '有效期：永久';
  const left = expire_time - serverTime.now() / 1000;
  if (left <= 0) return '已过期';
  if (left > DAY) return `有效期：${Math.floor(left / DAY)}天${Math.floor((left % DAY) / HOUR)}小时`;
  return left > HOUR ? `有效期：${Math.floor(left / HOUR)}小时` : '有效期：不足一小时';
}

function describeFirstExpiry({ itemName }: ItemRow, couponText: string): string {
  const coupon = readJsonText<{ time: number; num: number }>(couponText);
  if (!coupon) return '';
  const { time, num } = coupon;
  return `其中${num}${itemName}将在\n${formatDate('yyyy.MM.dd hh:mm', time * 1000)}过期`;
}
