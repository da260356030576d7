/*
 * Supplies the exchange voucher, phone credit vouchers and the prizes themselves. The first two
 * kinds can be used from the bag, and `effectType` decides how `effectParameter` is read: a page
 * number for type 1, the amount in yuan for type 6.
 */
import type { TableRows } from '../resources.ts';
import { PRIZE_EXCHANGE } from './systemUI.summon.ts';

/**
 * The voucher opens `PRIZE_EXCHANGE`; the phone vouchers carry 10 and 50, which must match the
 * amounts in their names and descriptions.
 */
const bag = { itemType: 2, showType: 1, labelType: 2 };
/**
 * Prizes have no `useType` or `showType`, unlike the vouchers.
 */
const prize = { itemType: 1 };

// biome-ignore format: a table
export const itemList: TableRows<'itemList'>['rows'] = [
  { ...bag, itemId: 10011, itemName: '兑奖券', itemUnit: '张', itemIcon: 'art://item-voucher', itemDes: '在兑奖中心兑换奖品', useType: 1, effectType: 1, effectParameter: PRIZE_EXCHANGE },
  { ...bag, itemId: 10021, itemName: '10元话费券', itemUnit: '张', itemIcon: 'art://item-phone-voucher', itemDes: '为手机充值10元话费', useType: 1, effectType: 6, effectParameter: 10 },
  { ...bag, itemId: 10022, itemName: '50元话费券', itemUnit: '张', itemIcon: 'art://item-phone-voucher', itemDes: '为手机充值50元话费', useType: 1, effectType: 6, effectParameter: 50 },
  { ...prize, itemId: 10031, itemName: '马克杯', itemIcon: 'art://prize-cup', itemDes: '大厅主题马克杯，容量350毫升' },
  { ...prize, itemId: 10032, itemName: '晴雨伞', itemIcon: 'art://prize-umbrella', itemDes: '三折晴雨两用伞，轻巧便携' },
  { ...prize, itemId: 10033, itemName: '五常大米', itemIcon: 'art://prize-rice', itemDes: '当季新米，每袋5公斤' },
  { ...prize, itemId: 10034, itemName: '盖碗茶具', itemIcon: 'art://prize-teaset', itemDes: '一壶四杯，适合围坐品茶' },
  { ...prize, itemId: 10035, itemName: '蓝牙耳机', itemIcon: 'art://prize-earphones', itemDes: '无线耳机，续航24小时' },
  { ...prize, itemId: 10036, itemName: '茶馆礼品卡', itemIcon: 'art://prize-gift-card', itemDes: '可在指定茶馆品茶一次，随快递寄出' },
];
