import type { TableRows } from '../resources.ts';

const HALL = 1;

/** Red dots for tasks of the make-ten game whose reward can be claimed: daily, weekly, and achievements. */
export const redPoint: TableRows<'redPoint'>['rows'] = [
  { id: 30, moduleId: HALL, protoName: 'ten_day', redPointIds: [31] },
  { id: 31, uiName: 'c10ttlStart', nodeName: 'task_redPoint' },
  { id: 32, moduleId: HALL, protoName: 'ten_week', redPointIds: [31] },
  { id: 33, moduleId: HALL, protoName: 'ten_achieve', redPointIds: [34] },
  { id: 34, uiName: 'c10ttlStart', nodeName: 'achieve_redPoint' },
];
