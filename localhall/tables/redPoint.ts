import type { TableRows } from '../resources.ts';

/** The `moduleId` of red dots for the hall's own features, such as mails and tasks. */
export const HALL_MODULE = 1;
/** The `moduleId` of the red dot for the rewards of VIP levels. */
export const VIP_MODULE = 8;

/** Where the hall shows red dots. Row 28 adds up all free coins for the main screen, row 29 for a lobby. */
export const redPoint: TableRows<'redPoint'> = {
  id: 'id',
  rows: [
    {
      id: 1,
      uiName: 'UiHallMain',
      nodeName: 'mail_redPoint',
      nodeType: 'number',
      moduleId: HALL_MODULE,
      protoName: 'mail',
      events: { on_mail_change_2: -1 },
      redPointIds: [2],
    },
    { id: 2, uiName: 'uiActBtnCollectNew', nodeName: 'mail_redPoint' },
    // Tasks that can be claimed: shown with the free coins, in the menu, and at each task list.
    { id: 3, uiName: 'uiActBtnCollectNew', nodeName: 'task_redPoint', redPointIds: [4, 28, 29] },
    { id: 4, uiName: 'UiHallMain', nodeName: 'task_redPoint' },
    ...['day', 'week', 'grown'].map((list, at) => ({
      id: 5 + at,
      uiName: 'UiHallTask' as const,
      nodeName: `${list}_redPoint`,
      moduleId: HALL_MODULE,
      protoName: `task_${list}`,
      redPointIds: [3],
    })),
    { id: 8, uiName: 'UiHallMain', nodeName: 'vip_redPoint', moduleId: VIP_MODULE, protoName: 'vip_level' },
    { id: 9, uiName: 'UiHallMain', nodeName: 'dresscall_redPoint', moduleId: HALL_MODULE, protoName: 'summon' },
    { id: 28 },
    { id: 29 },
  ],
};
