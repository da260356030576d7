import type { TableRows } from '../resources.ts';

const moduleId = 1070;
const group = (id: number, nodeName: string, at: number) => ({
  id,
  uiName: 'UiBountyMain' as const,
  nodeName,
  moduleId,
  protoName: `task_${at}`,
  redPointIds: [612],
});

/** Red dots of the bounty pass: on its pages, on its groups of tasks, and on the hall's button that opens it. */
export const redPoint: TableRows<'redPoint'>['rows'] = [
  { id: 610, uiName: 'UiHallMain', nodeName: 'bounty_redPoint' },
  {
    id: 611,
    uiName: 'UiBountyMain',
    nodeName: 'reward_redPoint',
    moduleId,
    protoName: 'reward',
    redPointIds: [610],
  },
  { id: 612, uiName: 'UiBountyMain', nodeName: 'task_redPoint', redPointIds: [610] },
  group(613, 'daily_redPoint', 1),
  group(614, 'week_redPoint', 2),
  group(615, 'growth_redPoint', 3),
];
