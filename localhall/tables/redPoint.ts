import type { TableRows } from '../resources.ts';

const HALL = 1;

/** Where the hall shows red dots. 28 sums all free coins. */
export const redPoint: TableRows<'redPoint'> = {
  id: 'id',
  rows: [
    {
      id: 1,
      uiName: 'UiHallMain',
      nodeName: 'mail_redPoint',
      nodeType: 'number',
      moduleId: HALL,
      protoName: 'mail',
      events: { on_mail_change_2: -1 },
      redPointIds: [2],
    },
    { id: 2, uiName: 'uiActBtnCollectNew', nodeName: 'mail_redPoint' },
    {
      id: 3,
      uiName: 'uiActBtnCollectNew',
      nodeName: 'task_redPoint',
      moduleId: HALL,
      protoName: 'task',
      redPointIds: [4, 28],
    },
    { id: 4, uiName: 'UiHallMain', nodeName: 'task_redPoint' },
    { id: 28 },
  ],
};
