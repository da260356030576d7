import type { TableRows } from '../resources.ts';

/** Red dots on the tabs of the activity center, and on the hall's button that opens it. */
export const redPoint: TableRows<'redPoint'>['rows'] = [
  { id: 20, uiName: 'UiHallMain', nodeName: 'act_redPoint' },
  { id: 21, uiName: 'UiActMain', nodeName: 'active_redPoint', redPointIds: [20] },
  { id: 22, uiName: 'UiActMain', nodeName: 'welfare_redPoint', redPointIds: [20] },
  { id: 23, uiName: 'UiActMain', nodeName: 'notice_redPoint', redPointIds: [20] },
];
