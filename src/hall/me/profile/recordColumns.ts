import { currencyOfItem, displayedAmount } from '../../../core/config/currencies.ts';
import { D } from '../../../core/config/D.ts';
import { formatDate, timeDuration } from '../../../core/tools/times.ts';
import { RecordType } from '../settings/SettingService.ts';

declare module '../../../core/config/D.ts' {
  interface Tables {
    reasonList: { id: number; reason_des: string };
  }
}

/** Columns of the table for each kind of record about the player: the server's key, and the heading. */
export const COLUMNS: Record<number, readonly { key: string; caption: string }[]> = {
  [RecordType.LOGINS]: [
    { key: 'loginTime', caption: '登录时间' },
    { key: 'logoutTime', caption: '退出时间' },
    { key: 'onlineTime', caption: '在线时长' },
  ],
  [RecordType.ITEMS]: [
    { key: 'useTime', caption: '时间' },
    { key: 'eventType', caption: '事由' },
    { key: 'propName', caption: '物品' },
    { key: 'num', caption: '数量' },
  ],
  [RecordType.PAYMENTS]: [
    { key: 'payTime', caption: '时间' },
    { key: 'reason', caption: '商品' },
    { key: 'money', caption: '金额（元）' },
  ],
  [RecordType.DIAMONDS]: [
    { key: 'useTime', caption: '时间' },
    { key: 'eventType', caption: '事由' },
    { key: 'num', caption: '数量' },
  ],
};

const formatTime = (seconds: number) => formatDate('MM-dd hh:mm:ss', seconds * 1000);

/** How the values of some columns are shown. All of these values are numbers. */
const FORMATTERS: Record<string, ((value: number) => string | undefined) | undefined> = {
  loginTime: formatTime,
  logoutTime: formatTime,
  useTime: formatTime,
  payTime: formatTime,
  onlineTime: timeDuration,
  propName: (item) => D.itemList[item]?.itemName,
  reason: (goods) => D.shopGoods[goods]?.goods_name,
  eventType: (reason) => D.reasonList[reason]?.reason_des,
};
/** Index of the item's id in a record about items. */
const ITEM_INDEX = 2;

/** Formats the fields of a record for the player, in the order of the columns. */
export function formatRecord(type: number, keys: readonly string[], row: readonly unknown[]): string[] {
  const columns = COLUMNS[type] ?? [];
  const currency = type === RecordType.ITEMS ? currencyOfItem(Number(row[ITEM_INDEX])) : null;

  return columns.map(({ key }) => {
    // `keys` names the fields of the row, in the server's order.
    const value = row[keys.indexOf(key)] ?? '';

    if (key === 'num' && currency) return `${displayedAmount(Number(value), currency)}`;

    // If a config table doesn't contain the value, it is shown as it is.
    const formattedValue = FORMATTERS[key]?.(value as number);
    return formattedValue || `${value}`;
  });
}
