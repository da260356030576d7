import type { TableRows } from '../resources.ts';

export const ANCHORS = 251;

export const systemUI: TableRows<'systemUI'>['rows'] = [
  { id: ANCHORS, uiName: 'uiAnchorMain', args: [], des: '主播专区' },
  // The tournaments. The streamers' menu opens them by this id.
  { id: 7005, uiName: 'MatchMainWindow', args: [], des: '主播赛' },
];
