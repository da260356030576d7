import type { TableRows } from '../resources.ts';

/** An item that admits its owner to a televised final. */
export const itemList: TableRows<'itemList'>['rows'] = [
  {
    itemId: 7005,
    itemName: '影视决赛资格',
    itemUnit: '张',
    itemIcon: 'art://game-trophy',
    itemType: 1,
    showType: 1,
    labelType: 2,
    itemDes: '填写联系方式后参加影视决赛',
  },
];
