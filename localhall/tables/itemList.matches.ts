import type { TableRows } from '../resources.ts';

/** An item that admits its owner to a televised final. Using it asks for their contact details (`effectType` 9). */
export const itemList: TableRows<'itemList'>['rows'] = [
  {
    itemId: 7005,
    itemName: '决赛资格',
    itemUnit: '张',
    itemIcon: 'art://game-trophy',
    itemType: 11,
    useType: 1,
    effectType: 9,
    showType: 1,
    labelType: 2,
    itemDes: '填写联系方式后参加影视决赛',
  },
];
