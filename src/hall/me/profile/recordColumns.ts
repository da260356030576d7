import { D } from '../../../core/config/D.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { formatDate, timeDuration } from '../../../core/tools/times.ts';
import { RecordType } from '../settings/SettingService.ts';

declare module '../../../core/config/D.ts' {
  interface Tables {
    reasonList: { id: number; reason_des: string };
  }
}

/** Columns for each kind of record: the server's key, and the heading. */
export const COLUMNS: Record<number, readonly (readonly [key: string, caption: string])[]> = {
  [RecordType.LOGINS]: [
    ['loginTime', '登录时间'],
    ['logoutTime', '退出时间'],
    ['onlineTime', '在线时长'],
  ],
  [RecordType.ITEMS]: [
    ['useTime', '时间'],
    ['eventType', '事由'],
    ['propName', '物品'],
    ['num', '数量'],
  ],
  [RecordType.PAYMENTS]: [
    ['payTime', '时间'],
    ['reason', '商品'],
    ['money', '金额（元）'],
  ],
  [RecordType.DIAMONDS]: [
    ['useTime', '时间'],
    ['eventType', '事由'],
    ['num', '数量'],
  ],
};

const formatTime = (seconds: any) => formatDate('MM-dd hh:mm:ss', seconds * 1000);

const FORMATTERS: Record<string, ((value: any) => string | undefined) | undefined> = {
  loginTime: formatTime,
  logoutTime: formatTime,
  useTime: formatTime,
  payTime: formatTime,
  onlineTime: timeDuration,
  propName: (item) => D.itemList[item]?.itemName,
  reason: (goods) => D.shopGoods[goods]?.goods_name,
  eventType: (reason) => D.reasonList[reason]?.reason_des,
};
/** Index of the item's id in an item record. */
const ITEM_INDEX = 2;

/** Formats the fields of a record for the player, in the order of the columns. */
export function formatRecord(type: number, keys: readonly string[], row: readonly unknown[]): string[] {
  const isSecondCurrency = type === RecordType.ITEMS && row[ITEM_INDEX] === globalData.secondGoldID;
  return (COLUMNS[type] ?? []).map(([key]) => {
    const value = row[keys.indexOf(key)] ?? '';
    if (key === 'num' && isSecondCurrency) return `${Number(value) * globalData.ratio}`;
    return FORMATTERS[key]?.(value) || `${value}`;
  });
}
