/*
 * Supplies five help documents, with a helper deriving each text address from the document's
 * number.
 */
import type { TableRows } from '../resources.ts';

const help = (id: number, title: string) => ({ id, title, content: `ab_text://help_${id}` });

export const helpInfo: TableRows<'helpInfo'>['rows'] = [
  help(6001, '小镇排行'),
  help(8001, '小镇说明'),
  help(8002, '勋章说明'),
  help(8003, '宠物说明'),
  help(8004, '卡牌商店说明'),
];
